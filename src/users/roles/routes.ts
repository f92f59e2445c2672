/*
 * Pairs the addresses of the role and permission pages with their components. Each component is
 * given as a function around `import()`, so its code is fetched when that function is called, not
 * with this list.
 */
import { screen } from '@/store/screens'

export const roleRoutes = [
  screen('Roles', '/roles', () => import('./Roles.vue')),
  screen('View Role', '/viewrole', () => import('./ViewRole.vue')),
  screen('Add Role', '/addrole', () => import('./RoleForm.vue')),
  screen('Update Role', '/updaterole', () => import('./UpdateRole.vue')),
  screen('Permissions', '/permissions', () => import('./Permissions.vue')),
  screen('View Permission', '/viewpermission', () => import('./ViewPermission.vue')),
  screen('Add Permission', '/addpermission', () => import('./PermissionForm.vue')),
  screen('Update Permission', '/updatepermission', () => import('./UpdatePermission.vue')),
]
