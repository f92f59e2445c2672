import { Type, type Static } from '@feathersjs/typebox'
import { Nullable } from '../stored'

/** How many learners a new division starts with. They are called `studentId` and a running number. */
export const FirstLearners = Type.Object({
  studentId: Type.String({ maxLength: 200 }),
  totalStudent: Nullable(Type.Integer({ minimum: 0, maximum: 999 })),
  classId: Type.String(),
  siteUid: Type.String(),
})
export type FirstLearners = Static<typeof FirstLearners>
