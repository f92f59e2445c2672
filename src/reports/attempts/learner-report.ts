/*
 * Loads what a report on one learner at one assignment shows, and leads out of that report. The
 * tasks come first, since their contexts narrow the search for attempts; both then go to workOf.
 */
import { contextsOf } from '@records/work/attempts'
import type { AttemptLog } from '@records/work/user-log'
import { useRouter } from 'vue-router'
import { app } from '@/api/server-client'
import { findTasks } from '@/api/tasks'
import { notify } from '@/mixins/screen/notices'
import type { LearnerAtAssignment } from '@/store/screen-parameters'
import { workOf } from './learner-work'

export async function findWork({ assignment, learner }: LearnerAtAssignment) {
  const tasks = await findTasks(assignment.tasks.tasks)
  // workOf takes the first log of a context as the first attempt, so the oldest must come first.
  // The answer is used as a plain list here, not as a page with data as in findRating.
  const attempts = await app.service('user-logs').find({
    query: {
      verb: 'attemptAssignment',
      target: assignment.uid,
      actor: learner.id,
      context: { $in: contextsOf(tasks) },
      $sort: { createdAt: 1 },
      $limit: -1,
    },
  })
  return workOf(tasks, attempts as AttemptLog[])
}

/** How the learner liked the assignment, from 1 to 5. */
export async function findRating({ assignment, learner }: LearnerAtAssignment): Promise<number | undefined> {
  const query = { $select: ['outcome'], verb: 'ratingAssignment', target: assignment.uid, actor: learner.id }
  const { data } = await app.service('user-logs').find({ query })
  return (data[0]?.outcome as { learnerRating: number } | undefined)?.learnerRating
}

/** The two ways out of a report on one learner. */
export function useWaysOut(parameters: LearnerAtAssignment | undefined) {
  const router = useRouter()
  return {
    // Without a place to go back to, the list is pushed and the report stays in the history; the
    // other ways replace it.
    close: () => (parameters?.back ? router.replace(parameters.back) : router.push('/assignmentReport')),

    leaveUnattempted(notice: string) {
      notify(notice, 'info')
      return router.replace('/assignmentReport')
    },
  }
}
