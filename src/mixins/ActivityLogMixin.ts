import { NEVER_LOST } from '@records/work/never-lost'
import type { Verb } from '@records/work/user-log'
import { uid } from 'quasar'
import type { NewUserLog } from '@/api/kept-logs'
import { sendOrKeep } from '@/api/outbox'
import { app } from '@/api/server-client'
import { useSession } from '@/store/session'
import { elapsedTime } from '@/store/stopwatch'

export interface Activity {
  /** For whoever has to know the record again. */
  uid?: string
  verb: Verb
  target?: string | null
  context?: unknown
  outcome?: unknown
  session_uid?: string | null
}

const UNCHANGED = { oldValue: '', newValue: '' }
type Change = { oldValue?: unknown; newValue?: unknown }

/** What the signed-in user did, as the school keeps it. */
export const ownLog = (activity: Activity): NewUserLog => ({
  target: null,
  context: null,
  outcome: null,
  session_uid: null,
  ...activity,
  actor: useSession().auth.user?.uid ?? null,
})

export function useActivityLog() {
  const openedAt = elapsedTime()

  /** Writes down what the signed-in user did; answers false while the server lacks it. The outbox tells of refusals. */
  async function insertLog(activity: Activity): Promise<boolean> {
    const log = { uid: uid(), ...ownLog(activity) }
    if (NEVER_LOST.includes(log.verb)) return (await sendOrKeep(log)) === 'on the server'
    try {
      await app.service('user-logs').create(log)
      return true
    } catch (error) {
      console.warn(`The activity "${log.verb}" was not written down`, error)
      return false
    }
  }

  /** Writes down what was done to a record of the school: "view", "add", "edit", "delete". */
  function logChange(verb: Verb, target: string | null, action: string, change?: Change) {
    return insertLog({ verb, target, outcome: { action, value: { ...UNCHANGED, ...change } } })
  }

  /** The same with the time since the screen was opened, which counts as the teacher's work. */
  function logTimedChange(verb: Verb, target: string | null, action: string, change?: Change) {
    const duration = elapsedTime() - openedAt
    return insertLog({ verb, target, outcome: { duration, action, value: { ...UNCHANGED, ...change } } })
  }

  return { insertLog, logChange, logTimedChange }
}
