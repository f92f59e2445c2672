import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

export const VERBS = [
  'login',
  'logout',
  'attemptAssignment',
  'courseView',
  'readBook',
  'ratingAssignment',
  'evaluateAssignment',
  'task',
  'assignment',
  'sync',
  'classHierarchy',
  'enum',
  'passout',
  'issueLC',
  'user',
  'profile',
  'role',
  'permission',
  'delete-users',
  'purge-users',
  'notification',
] as const
export type Verb = (typeof VERBS)[number]

/** Something that somebody did. What `target`, `context` and `outcome` hold depends on the verb. */
export const UserLog = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  /** Account id of whoever did it. */
  actor: Nullable(Type.String()),
  verb: StringEnum([...VERBS]),
  target: Nullable(Type.String()),
  context: Type.Unknown(),
  outcome: Type.Unknown(),
  /** The sitting that it belongs to: from the opening of the player to its end, over a Resume too. */
  session_uid: Nullable(Type.String()),
})
export type UserLog = Static<typeof UserLog>

/** `outcome` of the verb "readBook": one entry for each page of the book. */
export const BookOutcome = Type.Object({
  pagesRecord: Type.Array(
    Type.Object({
      visitedOn: Type.Array(Type.String()),
      /** Upload id. */
      recordedAudio: Nullable(Type.String({ maxLength: 64 })),
    }),
  ),
})
export type BookOutcome = Static<typeof BookOutcome>
export type PageRecordEntry = BookOutcome['pagesRecord'][number]

/** One try at an exercise, an entry of `AttemptOutcome.userAnswer`. */
export interface Attempt {
  ans: unknown
  /** Milliseconds. */
  duration: number
  /** Missing where an exercise is only practised, outside of an assignment. */
  score?: number | string
}

/** `outcome` of the verb "attemptAssignment". */
export interface AttemptOutcome {
  attempts: number
  userAnswer: Attempt[] | null
  actualAnswer: unknown
  /** 0 to 1, with two decimals; unrounded for BINGO, SFA and what a teacher has rated. */
  genericScore: number | null
  isEvaluated: 'auto' | 'pending' | 'complete'
  /** Milliseconds. */
  duration: number
  assetType: { group: 'practice' | 'presentation'; value: string }
  studentEvaluation?: string[]
  teacherEval?: unknown[]
  comments?: string
  /** Upload id of the teacher's voice comment. */
  teacherRec?: string | null
}

/** What a teacher adds to an outcome. */
export type TeacherEvaluation = Pick<AttemptOutcome, 'teacherEval' | 'comments' | 'teacherRec'>

/** A log of the verb "attemptAssignment"; `assetId` is missing for a media task. */
export type AttemptLog = UserLog & { context: { taskID: string; assetId?: string }; outcome: AttemptOutcome }
