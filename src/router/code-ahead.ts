import type { Router } from 'vue-router'
import { afterPaint } from '@/mixins/screen/after-paint'
import { lateCode } from '@/mixins/screen/late-code'
import { whenNobodyWaits } from '@/mixins/screen/when-nobody-waits'
import { storage } from '@/store/storage'
import { hasRole } from '@/store/who'

/** Where people type or read before they go on. */
const STOPS = ['/', '/dashboard', '/assi-container']

/**
 * What people are about to need, in this order; an exam may end while the line is away. Only learners do as much from
 * one day to the next.
 */
const screensOf = {
  learner: ['/dashboard', '/assi-container', '/ex-content-page', '/assignmentSummaryReport'],
  other: ['/dashboard'],
}

/** Of whoever is signed in, or was last on this device. Before that it is the commonest. */
function whoGoesOn(): keyof typeof screensOf {
  if (storage.get('user_role')) storage.set('lastHere', hasRole('learner') ? 'learner' : 'other')
  return storage.get('lastHere') === 'other' ? 'other' : 'learner'
}

async function fetchCommonestExercises() {
  const { fetchCommonest } = await import('@/exercises/exercise-types')
  await fetchCommonest()
  // Letters that come after the text would move it.
  await Promise.all(['400', '600'].map((weight) => document.fonts.load(`${weight} 1em Mukta`)))
}

const savesData = () => (navigator as { connection?: { saveData?: boolean } }).connection?.saveData === true

/**
 * Fetches the code of the next screens while somebody types or reads, piece by piece and only while nobody waits for
 * anything else. What does not come is fetched, and missed in words, when its screen is opened.
 */
export function fetchCodeAhead(router: Router): void {
  let isFetching = false

  async function fetchFor(who: keyof typeof screensOf) {
    const screens = screensOf[who].flatMap((path) => router.resolve(path).matched)
    const pieces = screens.map(({ components }) => components?.default).filter((code) => typeof code === 'function')
    if (who === 'learner') pieces.push(fetchCommonestExercises)
    for (const piece of pieces) {
      await whenNobodyWaits()
      // Somebody else may have signed in meanwhile.
      if (whoGoesOn() !== who) return
      await lateCode(piece as () => Promise<unknown>, [])
    }
  }

  router.afterEach(async ({ path }) => {
    const who = whoGoesOn()
    if (isFetching || savesData() || !STOPS.includes(path)) return
    isFetching = true
    await afterPaint()
    await fetchFor(who).catch((error) => console.info('The next screens come when they are opened', error))
    isFetching = false
  })
}
