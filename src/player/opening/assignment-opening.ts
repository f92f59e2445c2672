import type { Assignment } from '@records/work/assignment'
import type { AssignmentListItem } from '@records/work/assignment-state'
import { reactive, shallowRef } from 'vue'
import { app } from '@/api/server-client'
import { useSave } from '@/mixins/screen/loading'
import { notify } from '@/mixins/screen/notices'
import { askForWork, findWayInto, type Origin } from './play-assignment'
import { refusalOf, refusalOfBook } from './refusal'

const NOT_OPENED = 'Could not open the assignment. Please check your internet connection'

export type AssignmentOpening = ReturnType<typeof useAssignmentOpening>

/** The one way for a learner into an assignment. The screen that uses it shows a `ResumeDialog`. */
export function useAssignmentOpening(pagefrom: Origin = 'assi-container') {
  /** The pending assignment that the learner is asked about. */
  const toResume = shallowRef<AssignmentListItem>()
  /** What was asked for at the last press. */
  let asked: ReturnType<typeof askForWork> | undefined

  /** One task can be done by itself, unless it is part of an exam or of a row of media. */
  const open = useSave(
    async ({ uid, tasks }: Pick<Assignment, 'uid' | 'tasks'>, onlyTask?: string) => {
      asked = askForWork(tasks.tasks)
      // It may have been sat in another tab, or reset by the teacher, since the screen was loaded.
      const [item] = (await app.service('get-assignment-by-status').find({ query: { uid } })).data
      if (!item) return () => notify('Your teacher has taken this assignment back.')
      const refusal = refusalOf(item) ?? (await refusalOfBook(item))
      if (refusal) return () => notify(refusal)

      const isPending = item.assignmentperform === 'pending'
      if (onlyTask && !item.isexam && item.tasktype !== 'media') {
        // In the same sitting, so that task by task completes the assignment.
        return findWayInto(item, pagefrom, { wheretostart: isPending ? 'resume' : undefined, onlyTask, asked })
      }
      return isPending ? () => (toResume.value = item) : findWayInto(item, pagefrom, { asked })
    },
    NOT_OPENED,
    // Whoever has gone back meanwhile does not begin it: an exam is opened once.
    { done: (goIn) => goIn() },
  )

  /** Wherever it is taken up again, a begun assignment plays as it does from the list. */
  const goOn = useSave(
    async (wheretostart: 'resume' | 'restart') =>
      toResume.value && findWayInto(toResume.value, 'assi-container', { wheretostart, asked }),
    NOT_OPENED,
    { done: (goIn) => goIn?.() },
  )

  return reactive({ toResume, open, goOn, dismiss: () => (toResume.value = undefined) })
}
