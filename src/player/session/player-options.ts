import type { PlayerDefaults } from '@records/work/assignment'
import { EXAM_DEFAULTS } from '@records/work/player-defaults'
import { isOn } from '@records/is-on'
import type { useCourses } from '@/store/courses'
import type { ScreenParameters } from '@/store/screen-parameters'

export type PlayerParameters = ScreenParameters['ex-content-page']

/** How exercises are played. The attempts may come as text: "1" counts the one attempt on its button, 1 does not. */
export type PlayerOptions = Omit<PlayerDefaults, 'noofattempts'> & { noofattempts: number | string }

const OWN: PlayerOptions = {
  noofattempts: 3,
  showgotofunctionality: true,
  showattemptpopup: true,
  showpreviousbutton: true,
  showanswerfunctionality: false,
  showresetfunctionality: true,
  shufflefunctionality: true,
}

/** The options by who opened the player; what stands later wins. */
export function playerOptions(
  { pagefrom, isExam, defaults }: Omit<PlayerParameters, 'ExList'>,
  { attempts, ...courseDefaults }: ReturnType<typeof useCourses>['defaults'],
): PlayerOptions {
  return {
    ...OWN,
    ...(pagefrom === 'course' && { ...courseDefaults, noofattempts: Number(attempts), showattemptpopup: true }),
    ...(pagefrom === 'assi-container' && { showanswerfunctionality: true, showpreviousbutton: false }),
    ...(isExam && { ...EXAM_DEFAULTS, shufflefunctionality: true }),
    ...(defaults && storedOptions(defaults.defaults)),
    ...(pagefrom === 'assi-container' && { showgotofunctionality: false }),
    ...(pagefrom === 'Report' && { noofattempts: 0, showgotofunctionality: false }),
  }
}

/** Older assignments keep their switches as text. Only `true` shuffles; a "true" in text does not. */
function storedOptions({ noofattempts, shufflefunctionality, ...switches }: PlayerDefaults): PlayerOptions {
  const on = Object.entries(switches).map(([name, value]) => [name, isOn(value, [true, 'true'])])
  return { ...Object.fromEntries(on), noofattempts, shufflefunctionality: shufflefunctionality === true }
}
