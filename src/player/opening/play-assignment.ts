import type { Asset } from '@records/content/asset'
import type { AssignmentListItem } from '@records/work/assignment-state'
import { type AttemptContext, contextsOf } from '@records/work/attempts'
import { findAssetsOfTasks } from '@/api/products'
import { findTasks } from '@/api/tasks'
import { notify } from '@/mixins/screen/notices'
import type { ExerciseToPlay } from '@/store/screen-parameters'
import { openScreen } from '@/store/screens'
import { storage } from '@/store/storage'
import { fetchAhead } from '../session/fetch-ahead'

/** The screen that the player returns to. */
export type Origin = 'assi-container' | 'lDashboard' | 'dashboard'

/** Asks for all that is played in an assignment with these tasks. */
export function askForWork(uids: string[]) {
  const work = Promise.all([findTasks(uids), findAssetsOfTasks(uids)])
  // Whoever needs it asks once more.
  work.catch(() => undefined)
  return { uids, work }
}

interface Start {
  /** A pending assignment goes on or starts again, as the learner wishes. */
  wheretostart?: 'resume' | 'restart'
  onlyTask?: string
  /** What was asked for while the server said whether the assignment may be opened. */
  asked?: ReturnType<typeof askForWork>
}

/** What opens the player in place of the screen, for the whole assignment or one of its tasks. */
export async function findWayInto(
  item: AssignmentListItem,
  pagefrom: Origin,
  { wheretostart, onlyTask, asked }: Start = {},
): Promise<() => unknown> {
  const uids = item.tasks.tasks
  // The teacher may have given it other tasks since the list was loaded.
  const isSame = String(asked?.uids) === String(uids)
  const askNow = () => askForWork(uids).work
  const [tasks, assets] = await (asked && isSame ? asked.work.catch(askNow) : askNow())

  if (item.tasktype === 'media') {
    const ExList = tasks.map(({ uid, data1 }) => (data1.media ?? []).map((mediaData) => ({ mediaData, taskID: uid })))
    return () => openScreen('ex-content-page-media', { with: { ExList, assignmentID: item.uid }, replace: true })
  }

  const contexts = contextsOf(tasks)
  const isPlayed = ({ taskID }: AttemptContext) => !onlyTask || taskID === onlyTask
  const first = contexts.findIndex(isPlayed)
  const ExList = exercisesOf(contexts.filter(isPlayed), assets)
  if (!ExList.length) return () => notify('There is nothing to do in this assignment yet. Please tell your teacher.')
  return () => {
    storage.set('assignmentName', item.title)
    return openScreen('ex-content-page', {
      with: {
        ExList,
        defaults: item.defaults,
        pagefrom,
        assignmentID: item.uid,
        isExam: item.isexam,
        examTime: item.estimated_time,
        evaluationExe: tasks.flatMap(({ uid, data1 }) => (isPlayed({ taskID: uid }) && data1.evaluationExe) || []),
        wheretostart,
        toDo: wheretostart === 'resume' ? item.toDo?.map((place) => place - first) : undefined,
        sessionuidval: item.sessionuidval,
      },
      replace: true,
      // An exam is opened once, and its clock does not wait.
      needs: item.isexam ? () => fetchAhead(ExList) : undefined,
    })
  }
}

/**
 * The assets in the order of the contexts; one that stands in two tasks comes twice. The page of one that the school no
 * longer has is empty: without it the assignment could never be completed.
 */
function exercisesOf(contexts: AttemptContext[], assets: Map<string, Asset>): ExerciseToPlay[] {
  return contexts.map((context) => ({
    asset_name: '',
    content: '',
    ...assets.get(context.assetId ?? ''),
    asset_uid: taskAssetUid(context),
  }))
}

const taskAssetUid = ({ taskID, assetId }: AttemptContext) => `${assetId}|||${taskID}`
