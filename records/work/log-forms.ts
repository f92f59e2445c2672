import { StringEnum, type TSchema, Type } from '@feathersjs/typebox'
import { Nullable } from '../stored'
import { BookOutcome, type Verb } from './user-log'

const Maybe = (schema: TSchema) => Type.Optional(Nullable(schema))
const Id = Type.String({ maxLength: 200 })
const Nothing = Type.Null()

/** Milliseconds, up to 24 days: a page may stay open over the holidays. */
const LONGEST = 2 ** 31 - 1
const Duration = Type.Number({ minimum: 0, maximum: LONGEST })

/** An outcome in which a time that cannot be counts as none: what was done counts, whatever a clock has said. */
export function withPossibleTimes(outcome: unknown): unknown {
  return JSON.parse(JSON.stringify(outcome), (field, value: unknown) =>
    field === 'duration' && (value === null || Number(value) < 0 || Number(value) > LONGEST) ? 0 : value,
  )
}
const Score = Type.Number({ minimum: 0, maximum: 1 })
const ScoreText = Type.String({ pattern: '^(0(\\.\\d+)?|1(\\.0+)?)$' })

const work = {
  attempts: Maybe(Type.Integer({ minimum: 0, maximum: 1000 })),
  userAnswer: Maybe(
    Type.Array(Type.Object({ duration: Maybe(Duration), score: Maybe(Type.Union([Score, ScoreText])) })),
  ),
  genericScore: Maybe(Score),
  isEvaluated: StringEnum(['auto', 'pending', 'complete']),
  duration: Duration,
  assetType: Type.Object({ group: StringEnum(['practice', 'presentation']), value: Id }),
  studentEvaluation: Maybe(Type.Array(Nullable(Id))),
}

/** All that the player says in a teacher's place is that none was asked. */
const withoutTeacher = {
  teacherEval: Type.Optional(Type.Array(Type.Literal('noevaluation'))),
  comments: Type.Optional(Type.Literal('')),
  teacherRec: Type.Optional(Nothing),
}

/** `outcome` of an attempt as a teacher leaves it. Ratings are words, or a list of them for each row. */
export const EvaluatedOutcome = Type.Object({
  ...work,
  teacherEval: Maybe(Type.Array(Type.Union([Id, Nothing, Type.Array(Nullable(Id))]))),
  comments: Maybe(Type.String()),
  teacherRec: Maybe(Id),
})

/** What a screen changed or showed, with the time spent on it where that counts. */
const Change = Type.Object({ action: Id, value: Maybe(Type.Object({})), duration: Maybe(Duration) })

const form = (target: TSchema, context: TSchema, outcome: TSchema) => Type.Object({ target, context, outcome })
/** Reports group by whole contexts: one with a further key would be another. */
const exactly = { additionalProperties: false }
const change = form(Nullable(Id), Nothing, Change)

/** `target`, `context` and `outcome` that a client may write with each verb. */
export const logForms = {
  login: form(Nothing, Nothing, Nothing),
  logout: form(Nothing, Nothing, Nothing),
  attemptAssignment: form(
    Id,
    Type.Object({ taskID: Id, assetId: Type.Optional(Id) }, exactly),
    Type.Object({ ...work, ...withoutTeacher }),
  ),
  courseView: form(
    Nullable(Id),
    Type.Union([Type.Object({ taskID: Maybe(Id), assetId: Maybe(Id) }), Id]),
    Nullable(Type.Partial(Type.Object({ ...work, ...withoutTeacher, isEvaluated: Nullable(work.isEvaluated) }))),
  ),
  readBook: form(Id, Type.Object({ assetId: Id }, exactly), BookOutcome),
  ratingAssignment: form(
    Id,
    Nothing,
    Type.Object({ learnerRating: Type.Integer({ minimum: 1, maximum: 5 }), session_uid: Maybe(Id) }),
  ),
  evaluateAssignment: form(
    Id,
    Type.Object({}),
    Type.Object({ oldValue: Type.Object({}), newValue: Type.Object({ outcome: Type.Object({ duration: Duration }) }) }),
  ),
  task: change,
  assignment: change,
  sync: form(Nothing, Nothing, Type.Unknown()),
  classHierarchy: change,
  enum: change,
  passout: change,
  issueLC: change,
  user: change,
  profile: change,
  role: change,
  permission: change,
  'delete-users': change,
  'purge-users': change,
  notification: form(Nullable(Id), Type.Object({ flag: Type.Boolean(), text: Type.String() }), Nothing),
} satisfies Record<Verb, TSchema>
