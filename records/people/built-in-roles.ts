/** The roles that every school has, under titles that never change. */
export const builtInRoles = ['Admin', 'Incharge', 'Trainer', 'learner', 'staff', 'parent'] as const
export type BuiltInRole = (typeof builtInRoles)[number]

/** Clients look for these two by their uid, which is the same in every school. */
export const fixedRoleUids: { [role in BuiltInRole]?: string } = {
  Trainer: '9005e3fd-5127-45ba-849e-8fe400747075',
  learner: '0197f2f1-5900-4d14-a004-51e6a7b73036',
}

const managers: BuiltInRole[] = ['Incharge', 'Admin']
const teachers: BuiltInRole[] = [...managers, 'Trainer']

/** Titles of the permissions that open an entry of the menu, with the roles that start with them. */
export const menuPermissions: Record<string, BuiltInRole[]> = {
  configureInstitute: managers,
  enumeration: managers,
  assignProduct: managers,
  manageUser: [...teachers, 'staff'],
  course: [...teachers, 'staff', 'learner'],
  library: [...teachers, 'staff', 'learner'],
  task: teachers,
  evaluateAssignment: teachers,
  assignment: [...teachers, 'learner'],
  assignmentReport: [...teachers, 'staff', 'learner', 'parent'],
  teacherReport: teachers,
  learnerReport: teachers,
}

/** The same for what a dashboard shows and offers. */
export const abilityPermissions: Record<string, BuiltInRole[]> = {
  totalTrainers: managers,
  totalLearners: managers,
  activeAssignment: managers,
  trainerHours: managers,
  learnerHours: managers,
  pendingEvaluation: managers,
  hodeActivityReport: managers,
  trainerTasks: ['Trainer'],
  trainerActiveAssignments: ['Trainer'],
  trainerPendingEvaluation: ['Trainer'],
  activityReport: ['Trainer'],
  studentProgressReport: ['Trainer'],
  learnerActiveAssignments: ['learner'],
  learnerQuestionsAttempted: ['learner'],
  learnerTimeSpent: ['learner'],
  learnerActivityReport: ['learner'],
  assignmentcreate: teachers,
}

/** The same for what may be done with an assignment. */
const actionPermissions: Record<string, BuiltInRole[]> = {
  performAssignment: teachers,
  updateAssignment: teachers,
  deleteAssignment: teachers,
}

export const builtInPermissions = { ...menuPermissions, ...abilityPermissions, ...actionPermissions }
