/*
 * Serves the detail screens of a task and of an assignment alike: leaving the screen writes down a
 * timed view, and a confirmed delete marks the record, logs that and goes to the list given. The
 * record itself tells which of the two it is, and that choice picks both the service and the verb
 * of the log.
 */
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import { onUnmounted } from 'vue'
import { useRouter } from 'vue-router'
import { app } from '@/api/server-client'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { useSave } from '@/mixins/screen/loading'
import { ask, tellFailure } from '@/mixins/screen/questions'
import { useSession } from '@/store/session'

/** What the screens of one task and of one assignment share: the time on them is written down, and they can delete. */
export function useDetailScreen(record: Task | Assignment, list: string) {
  const router = useRouter()
  const { logTimedChange } = useActivityLog()
  // Only a task has `data1`. TypeScript also narrows `record` by this constant, so `record.data1`
  // and `record.tasks` below need no cast.
  const isTask = 'data1' in record
  const verb = isTask ? 'task' : 'assignment'

  // The session is read at leaving, not at opening: whoever has signed out by then gets no entry.
  onUnmounted(() => useSession().auth.user && logTimedChange(verb, record.uid, 'view'))

  const markDeleted = useSave(
    async () => {
      if (isTask) await app.service('tasks').patch(record.id, { isDeleted: true })
      else await app.service('assignment').patch(record.id, { isDeleted: true })
      // Comes after the patch, so that a refused delete leaves no entry in the log.
      await logTimedChange(verb, record.uid, 'delete', { oldValue: isTask ? record.data1 : record.tasks })
    },
    'error in delete',
    { done: () => router.replace(list), failed: tellFailure },
  )

  async function askAndDelete() {
    const text = `Are you sure you want to delete "\u00a0${record.title}"\u00a0?`
    if (await ask({ title: 'Warning', text, yes: 'OK', no: 'Cancel', isGrave: true })) await markDeleted()
  }
  return { askAndDelete }
}
