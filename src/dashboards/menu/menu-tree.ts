/*
 * Holds the menu that visibleMenu cuts down to what a role may see. Screens are the leaves and
 * carry a routeName; groups carry a submenu and can be nested, as Configure is within School.
 * visibleMenu walks this tree with isGroup, compares the menuId of the screens with the
 * permissions, and builds new groups around what remains, so the constant itself stays unchanged.
 */
import {
  matAssignment,
  matBusiness,
  matCardMembership,
  matLibraryBooks,
  matPieChart,
  matSchool,
  matYoutubeSearchedFor,
} from '@quasar/extras/material-icons'
import { mdiBook, mdiChartArc, mdiChartBarStacked, mdiFileChart, mdiLibrary } from '@quasar/extras/mdi-v7'

interface MenuEntry {
  /** What the role's permissions call it. */
  menuId: string
  menuName: string
  menuIcon: string
  /**
   * A CSS variable such as var(--teal), so it takes effect only in a style, and only where the
   * page defines that variable.
   */
  colour: string
}

export interface MenuScreen extends MenuEntry {
  /** The path of the screen, or "library" for the books of the school's first product. */
  routeName: string
}

export interface MenuGroup extends MenuEntry {
  /**
   * Order matters here, as visibleMenu keeps it. A group whose submenu comes out empty there is
   * dropped.
   */
  submenu: MenuNode[]
}

export type MenuNode = MenuScreen | MenuGroup

/**
 * Tests for the key and not for its content. In the false branch TypeScript knows the node as a
 * MenuScreen, which visibleMenu relies on when it checks the permission.
 */
export const isGroup = (node: MenuNode): node is MenuGroup => 'submenu' in node

/**
 * The menuId of a screen must match the word in the permissions exactly, as a renamed one would
 * hide the screen from the roles that have it. The menuId of a group, such as school or report, is
 * not compared with anything in visibleMenu: a group appears through its screens.
 */
export const MenuTree: MenuNode[] = [
  {
    menuId: 'school',
    menuName: 'School',
    menuIcon: matBusiness,
    colour: 'var(--teal)',
    submenu: [
      {
        menuId: 'configure',
        menuName: 'Configure',
        menuIcon: matCardMembership,
        colour: 'var(--teal)',
        submenu: [
          {
            menuId: 'configureInstitute',
            menuName: 'School Hierarchy',
            menuIcon: matCardMembership,
            colour: 'var(--teal)',
            routeName: 'schoolManagment',
          },
          {
            menuId: 'enumeration',
            menuName: 'Enumeration',
            menuIcon: matBusiness,
            colour: 'var(--blue)',
            routeName: 'enumeration',
          },
          {
            menuId: 'assignProduct',
            menuName: 'Assign Product To Class',
            menuIcon: matBusiness,
            colour: 'var(--violet)',
            routeName: 'assignProduct',
          },
        ],
      },
    ],
  },
  { menuId: 'manageUser', menuName: 'Users', menuIcon: matSchool, colour: 'var(--blue)', routeName: 'userslist' },
  { menuId: 'course', menuName: 'Course', menuIcon: matLibraryBooks, colour: 'var(--orange)', routeName: 'products' },
  { menuId: 'library', menuName: 'Library', menuIcon: mdiLibrary, colour: 'var(--violet)', routeName: 'library' },
  { menuId: 'task', menuName: 'Task', menuIcon: mdiBook, colour: 'var(--pink)', routeName: 'task-list' },
  {
    menuId: 'assignment',
    menuName: 'Assignment',
    menuIcon: matAssignment,
    colour: 'var(--green)',
    routeName: 'assi-container',
  },
  {
    menuId: 'evaluateAssignment',
    menuName: 'Evaluate',
    menuIcon: matYoutubeSearchedFor,
    colour: 'var(--ochre)',
    routeName: 'evaluateTask',
  },
  {
    menuId: 'report',
    menuName: 'Report',
    menuIcon: matPieChart,
    colour: 'var(--indigo)',
    submenu: [
      {
        menuId: 'assignmentReport',
        menuName: 'Assignment Report',
        menuIcon: mdiChartArc,
        colour: 'var(--green)',
        routeName: 'assignmentReport',
      },
      {
        menuId: 'teacherReport',
        menuName: 'Teacher Report',
        menuIcon: mdiChartBarStacked,
        colour: 'var(--blue)',
        routeName: 'teacherReport',
      },
      {
        menuId: 'learnerReport',
        menuName: 'Learner Report',
        menuIcon: mdiFileChart,
        colour: 'var(--orange)',
        routeName: 'classwiseLearnersReport',
      },
    ],
  },
]
