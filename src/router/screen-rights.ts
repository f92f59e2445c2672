import { hasRole, isManager, keepsSchoolServer } from '@/store/who'

const isTeacher = () => !hasRole('learner', 'parent')

/**
 * Screens that are of no use to other roles, because the server would refuse what they ask. This only spares people a
 * page of refusals: the rights themselves stand in the server.
 */
const onlyFor: [isFor: () => boolean, paths: string[]][] = [
  [
    isManager,
    ['/hDashboard', '/hodeSubDashboard', '/termCloseDash', '/send-notification', '/sites', '/importProducts'],
  ],
  [isManager, ['/school-setup', '/editSiteConfig', '/createEnumeration', '/editEnumeration', '/editAssignProduct']],
  [isManager, ['/assignTrainerToClass', '/assignLearnerToParent', '/classAssign', '/passout']],
  [isManager, ['/register', '/addrole', '/updaterole', '/addpermission', '/updatepermission']],
  [keepsSchoolServer, ['/sync-status']],
  [() => isTeacher() && !hasRole('trainer'), ['/promotelearners', '/issueLC']],
  [
    isTeacher,
    ['/schoolManagment', '/enumeration', '/assignProduct', '/userslist', '/roles', '/permissions', '/messages'],
  ],
  [isTeacher, ['/createTask', '/taskEdit', '/taskDetail', '/taskdetail', '/assignTask', '/evaluateTask']],
  [isTeacher, ['/teacherReport', '/classwiseLearnersReport']],
  [() => !hasRole('parent'), ['/task-list', '/lxColab']],
]

/** Whether a screen is meant for whoever is signed in. */
export const isMeantForRole = (path: string): boolean =>
  onlyFor.every(([isFor, paths]) => !paths.includes(path) || isFor())
