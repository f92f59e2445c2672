/*
 * Finds the attempts that wait for evaluation, one step at a time: the assignments, the assets
 * within one assignment, the learners for one asset, and at last the exercise with one learner's
 * answers. Each step takes what the one before it gave: the uid of an assignment, then an asset
 * row, then that row with a userLogId. A title or name that cannot be found is replaced or left
 * empty, but a missing attempt or exercise ends in an Obstacle.
 */
import { readContent } from '@records/content/asset-content'
import type { AttemptContext } from '@records/work/attempts'
import { classRefOf } from '@records/school/class-hierarchy'
import { fullName } from '@records/people/full-name'
import { findAssets } from '@/api/products'
import { findClassTree, findProfiles } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import type { EvaluationAssetRow, EvaluationItem } from '@/store/screen-parameters'
import { useSession } from '@/store/session'
import { answersOf, findAttempt, Obstacle, withAnswers } from '../attempt'

/** Waiting attempts, which the query gathers into rows of its own. */
async function findWaiting<Row>(query: Query): Promise<Row[]> {
  // The shape of the rows depends on the query: $distinct gives objects with a Target, $max with
  // $group gives actor and maxId. The caller's query is spread last, so a verb or outcome in it
  // would replace these.
  const waiting = { verb: 'attemptAssignment', outcome: { isEvaluated: 'pending' } }
  return (await app.service('user-logs').find({ query: { ...waiting, ...query, $limit: -1 } })) as Row[]
}

async function findTaskNames(uid: string[]) {
  const tasks = await app.service('tasks').find({ query: { $select: ['uid', 'title', 'tasktype'], uid, $limit: -1 } })
  return new Map(tasks.map((task) => [task.uid, task]))
}

/** One's own, newest first. */
export async function findWaitingAssignments() {
  // These targets belong to anyone's assignments; created_by below narrows them to the user's own.
  const targets = await findWaiting<{ Target: string }>({ $distinct: 'target' })
  const assignments = await app.service('assignment').find({
    query: {
      $select: ['uid', 'title', 'tasks'],
      uid: targets.map(({ Target }) => Target),
      created_by: useSession().auth.user?.uid,
      $sort: { createdAt: -1 },
      $limit: -1,
    },
  })
  // An assignment shows the type of its first task only. slice adds nothing for one without tasks,
  // whose tasktype then stays undefined.
  const firstTasks = await findTaskNames(assignments.flatMap(({ tasks }) => tasks.tasks.slice(0, 1)))
  return assignments.map(({ uid, title, tasks }) => ({
    uid,
    title,
    tasktype: firstTasks.get(tasks.tasks[0] ?? '')?.tasktype,
  }))
}

export async function findWaitingAssets(assignmetId: string): Promise<EvaluationAssetRow[]> {
  // One row for each distinct context, so an asset that is used in two tasks appears twice.
  const found = await findWaiting<{ Target: AttemptContext }>({ target: assignmetId, $distinct: 'context' })
  const contexts = found.map(({ Target: { taskID, assetId = '' } }) => ({ taskId: taskID, assetId }))
  const [tasks, assets] = await Promise.all([
    findTaskNames(contexts.map(({ taskId }) => taskId)),
    findAssets(
      contexts.map(({ assetId }) => assetId),
      ['asset_uid', 'asset_name'],
    ),
  ])
  return contexts.map(({ taskId, assetId }) => ({
    assignmetId,
    taskId,
    taskName: tasks.get(taskId)?.title ?? '',
    assetId,
    assetName: assets.get(assetId)?.asset_name ?? 'Unknown asset',
  }))
}

export interface EvaluationLearnerRow {
  learnerUid: string
  uname: string
  rollno?: number | null
  /** The latest of the learner's waiting attempts. */
  userLogId: number
  stdCls: string
  stdDiv: string
}

export async function findWaitingLearners(asset: EvaluationAssetRow): Promise<EvaluationLearnerRow[]> {
  // Neither request needs the other, so they run together; the profiles have to wait for the
  // learners found here. A learner with waiting attempts 12, 15 and 20 gives one row, with maxId
  // 20.
  const [tree, latest] = await Promise.all([
    findClassTree(),
    findWaiting<{ actor: string; maxId: number }>({
      target: asset.assignmetId,
      context: { taskID: asset.taskId, assetId: asset.assetId },
      $max: 'id',
      $group: 'actor',
    }),
  ])
  const learners = latest.map(({ actor }) => actor)
  const profiles = await findProfiles(learners, 'belongs_to', 'roll_no')
  return latest.map(({ actor, maxId }) => {
    // A learner without a profile still gets a row, with an empty class reference looked up in the
    // tree and a substitute name.
    const profile = profiles.find(({ user_uid }) => user_uid === actor)
    const { stdCls, stdDiv } = classRefOf(profile?.belongs_to ?? '', tree)
    const uname = fullName(profile?.name) || 'Unknown learner'
    return { learnerUid: actor, uname, rollno: profile?.roll_no, userLogId: maxId, stdCls, stdDiv }
  })
}

export async function findEvaluationItem(
  { assetId, taskId }: EvaluationAssetRow,
  userLogId: number,
): Promise<EvaluationItem> {
  const [{ outcome }, assets] = await Promise.all([findAttempt(userLogId), findAssets([assetId])])
  const exercise = readContent(assets.get(assetId)?.content)
  // Checked before the answers are put in, as withAnswers needs an exercise to copy.
  if (!exercise) throw new Obstacle('The school no longer has this exercise.')
  return { assetID: assetId, taskuid: taskId, content: withAnswers(exercise, answersOf(outcome)) }
}
