import { isGroup, type MenuNode } from './menu-tree'

/** Screens that a role opens without a permission. */
const WITHOUT_PERMISSION: Record<string, string[]> = { incharge: ['learnerReport'], trainer: ['learnerReport'] }

/** The part of the menu that a role sees. A group shows as long as one of its screens does. */
export function visibleMenu(nodes: MenuNode[], userPermission: string[], role: string): MenuNode[] {
  const open = [...userPermission, ...(WITHOUT_PERMISSION[role.toLowerCase()] ?? [])]
  return nodes.flatMap((node): MenuNode[] => {
    if (!isGroup(node)) return open.includes(node.menuId) ? [node] : []
    const submenu = visibleMenu(node.submenu, userPermission, role)
    return submenu.length ? [{ ...node, submenu }] : []
  })
}
