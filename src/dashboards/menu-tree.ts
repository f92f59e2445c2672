/*
 * Holds the menu as a constant tree, with the types that describe its nodes. A node is either a
 * screen, which carries a routeName, or a group, which carries a submenu of further nodes, and
 * isGroup tells them apart. Groups can hold groups: School holds Configure, which holds three
 * screens. The icons come from two Quasar icon sets, and the colours are written as hex values.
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
  /** Of its icon: children find their tile by it before they read the word. */
  colour: string
}

export interface MenuScreen extends MenuEntry {
  /** The path of the screen, or "library" for the books of the school's first product. */
  routeName: string
}

export interface MenuGroup extends MenuEntry {
  /**
   * In the order of the menu. Groups may stand among the nodes, so code that wants every screen
   * has to walk down recursively.
   */
  submenu: MenuNode[]
}

/**
 * The two kinds share the fields of MenuEntry; routeName and submenu can be read only after
 * isGroup has decided.
 */
export type MenuNode = MenuScreen | MenuGroup

/**
 * Only the presence of the key counts, so a group with an empty submenu is still a group, and a
 * screen must not be given a submenu key, not even an undefined one.
 */
export const isGroup = (node: MenuNode): node is MenuGroup => 'submenu' in node

/**
 * Each menuId occurs once in the whole tree, while colours and icons repeat. A routeName cannot be
 * derived from the menuId: manageUser leads to userslist and evaluateAssignment to evaluateTask,
 * so a change to one leaves the other as it is.
 */
export const MenuTree: MenuNode[] = [
  {
    menuId: 'school',
    menuName: 'School',
    menuIcon: matBusiness,
    colour: '#00695c',
    submenu: [
      {
        menuId: 'configure',
        menuName: 'Configure',
        menuIcon: matCardMembership,
        colour: '#00695c',
        submenu: [
          {
            menuId: 'configureInstitute',
            menuName: 'School Hierarchy',
            menuIcon: matCardMembership,
            colour: '#00695c',
            routeName: 'schoolManagment',
          },
          {
            menuId: 'enumeration',
            menuName: 'Enumeration',
            menuIcon: matBusiness,
            colour: '#1565c0',
            routeName: 'enumeration',
          },
          {
            menuId: 'assignProduct',
            menuName: 'Assign Product To Class',
            menuIcon: matBusiness,
            colour: '#6a1b9a',
            routeName: 'assignProduct',
          },
        ],
      },
    ],
  },
  { menuId: 'manageUser', menuName: 'Users', menuIcon: matSchool, colour: '#1565c0', routeName: 'userslist' },
  { menuId: 'course', menuName: 'Course', menuIcon: matLibraryBooks, colour: '#c2410c', routeName: 'products' },
  { menuId: 'library', menuName: 'Library', menuIcon: mdiLibrary, colour: '#6a1b9a', routeName: 'library' },
  { menuId: 'task', menuName: 'Task', menuIcon: mdiBook, colour: '#ad1457', routeName: 'task-list' },
  {
    menuId: 'assignment',
    menuName: 'Assignment',
    menuIcon: matAssignment,
    colour: '#2e7d32',
    routeName: 'assi-container',
  },
  {
    menuId: 'evaluateAssignment',
    menuName: 'Evaluate',
    menuIcon: matYoutubeSearchedFor,
    colour: '#a16207',
    routeName: 'evaluateTask',
  },
  {
    menuId: 'report',
    menuName: 'Report',
    menuIcon: matPieChart,
    colour: '#4338ca',
    submenu: [
      {
        menuId: 'assignmentReport',
        menuName: 'Assignment Report',
        menuIcon: mdiChartArc,
        colour: '#2e7d32',
        routeName: 'assignmentReport',
      },
      {
        menuId: 'teacherReport',
        menuName: 'Teacher Report',
        menuIcon: mdiChartBarStacked,
        colour: '#1565c0',
        routeName: 'teacherReport',
      },
      {
        menuId: 'learnerReport',
        menuName: 'Learner Report',
        menuIcon: mdiFileChart,
        colour: '#c2410c',
        routeName: 'classwiseLearnersReport',
      },
    ],
  },
]
