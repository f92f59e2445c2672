/*
 * Checks visibleMenu on the real MenuTree for several roles and permissions. The result is written
 * out as one line of text with submenus in brackets, so that a single comparison covers names,
 * order and nesting.
 */
import { expect, test } from 'vitest'
import { isGroup, MenuTree, type MenuNode } from './menu-tree'
import { visibleMenu } from './visible-menu'

/** "School (Configure (Enumeration)), Users" */
const written = (nodes: MenuNode[]): string =>
  nodes.map((node) => (isGroup(node) ? `${node.menuName} (${written(node.submenu)})` : node.menuName)).join(', ')

/**
 * The menuId of every screen but of no group, which shows that groups need no permission of their
 * own.
 */
const everything =
  'configureInstitute enumeration assignProduct manageUser course library task assignment evaluateAssignment ' +
  'assignmentReport teacherReport learnerReport'

// Incharge and Trainer get the Learner Report without asking for it, and their capitals do not
// matter; a learner or parent gets nothing extra.
test.each([
  {
    role: 'Incharge',
    permissions: everything,
    menu:
      'School (Configure (School Hierarchy, Enumeration, Assign Product To Class)), Users, Course, Library, Task, ' +
      'Assignment, Evaluate, Report (Assignment Report, Teacher Report, Learner Report)',
  },
  { role: 'Incharge', permissions: 'enumeration', menu: 'School (Configure (Enumeration)), Report (Learner Report)' },
  { role: 'Trainer', permissions: 'manageUser', menu: 'Users, Report (Learner Report)' },
  {
    role: 'learner',
    permissions: 'course library assignment assignmentReport',
    menu: 'Course, Library, Assignment, Report (Assignment Report)',
  },
  { role: 'parent', permissions: 'assignmentReport', menu: 'Report (Assignment Report)' },
  { role: 'learner', permissions: '', menu: '' },
])('$role with "$permissions" sees: $menu', ({ role, permissions, menu }) => {
  // Splitting an empty text gives one empty entry, which matches no menuId, so that case ends in
  // an empty menu.
  expect(written(visibleMenu(MenuTree, permissions.split(' '), role))).toBe(menu)
})
