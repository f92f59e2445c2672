/*
 * Runs the steps that close one term and open the next. A step goes through `take`, which reloads
 * the state, asks `hindranceOf` whether the step may follow, and then either runs its action or
 * shows the screen's notice. Activating takes two stages: the action only opens the dialog, and
 * `activeNewTerm` checks what was entered before it saves.
 */
import { reactive } from 'vue'
import { useRouter } from 'vue-router'
import { app } from '@/api/server-client'
import { useLoad, useSave } from '@/mixins/screen/loading'
import { notify } from '@/mixins/screen/notices'
import { ask } from '@/mixins/screen/questions'
import { hindranceOf, type Step, type TermScreen } from './term-steps'

export type TermClosing = ReturnType<typeof useTermClosing>

/** The steps from one term into the next. `onStop` is told when the stop has been confirmed. */
export function useTermClosing(screen: TermScreen, onStop?: () => void) {
  const router = useRouter()
  const service = app.service('school-term')
  const progress = useLoad(() => service.find(), 'Could not load the state of the term', { lazy: true })
  const dialog = reactive({ isOpen: false, name: '', start_date: '', end_date: '' })

  const setSchoolActivity = useSave(() => service.patch('stop', {}), 'Could not stop the term')

  async function stopSchoolActivity() {
    const text = 'Are You Sure To Stop Site Activity???'
    if (!(await ask({ title: 'Warning', text, yes: 'Confirm', no: 'Cancel', isGrave: true }))) return
    // Called before the request is sent, so it does not tell whether the stop succeeded.
    onStop?.()
    await setSchoolActivity()
    await progress.reload()
  }

  // Keyed by `Step`, so a new step does not compile until it has an action here.
  const actions: Record<Step, () => unknown> = {
    'Stop Term': stopSchoolActivity,
    Passout: () => router.replace('/passout'),
    Promote: () => router.replace('/promotelearners'),
    'Distribute Learners': () => router.replace('/classAssign'),
    'Activate Term': () => (dialog.isOpen = true),
  }

  /** Goes by the state as the server has it now: the office may be at work on another computer. */
  async function take(step: Step) {
    await progress.reload()
    // Without a state to judge by, the step is dropped without a notice.
    if (!progress.data || progress.isBusy) return
    const hindrance = hindranceOf(step, progress.data)
    if (!hindrance) return actions[step]()
    const notice = screen.notices[hindrance]
    if (notice) notify(notice)
  }

  const saveTerm = useSave(
    ({ name, start_date, end_date }: typeof dialog) =>
      service.create({ name, start_date, end_date, activatesLearners: screen.activatesLearners }),
    'Could not activate the term',
    {
      done() {
        dialog.isOpen = false
        notify(...screen.activated)
        return progress.reload()
      },
    },
  )

  function activeNewTerm() {
    if (!dialog.name.trim()) return notify(screen.blankName)
    // The dates are compared as strings, which gives the right order when they are written year,
    // month, day with leading zeros. Equal dates are refused.
    return dialog.end_date > dialog.start_date ? saveTerm(dialog) : notify(screen.wrongDates)
  }

  return { progress, dialog, take, activeNewTerm }
}
