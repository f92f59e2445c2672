import type { ElementId, IltScript, IltStep, IltStepItem } from '@records/content/ilt-page'
import { reactive, ref } from 'vue'
import { createBus } from '@/mixins/EventBus'
import { isSlip } from '@/mixins/recording/slips'
import { CALLERS, PLACES, type Caller, type Place } from './differences'
import { useScriptSounds } from './sounds'
import { useTimers } from './timers'

/**
 * What script and blocks of one page tell each other. To play and to pause are the same switch. So is the start of a
 * recording; its stop never begins one, as the microphone may have been refused.
 */
export interface PageEvents {
  playaudioforilt: [targets: string[]]
  playvideoforilt: [targets: string[]]
  recordstartforilt: []
  recordstopforilt: []
  showchatevnt: []
  hidechatevnt: []
  /** A sound block or a film has played to its end. */
  'medium-ended': []
}

type Display = 'flex' | 'block' | 'none'

/** Scripts show and hide the control button by either of its two ids. */
const CONTROL = 'showcontrolbuttonid'
const idOf = (id: ElementId) => (id === `${CONTROL}1` ? CONTROL : String(id))
const itemsOf = (steps: IltStep[]) => steps.flatMap(({ items }) => items ?? [])
const isRecording = ({ action }: IltStepItem) => action === 'recordStart' || action === 'recordStop'

/** Runs the script of one page. It says what is to be shown (`displays`); the page sees to that. */
export function useScriptRunner(script: IltScript, { place, isCartoon }: { place: Place; isCartoon?: boolean }) {
  const { answers, opensAfter, isTrial } = PLACES[place]
  const bus = createBus<PageEvents>()
  const sounds = useScriptSounds()
  const { later } = useTimers()
  const displays = reactive(new Map<string, Display>())

  const init = (script.init?.action ?? []).filter(({ items }) => items?.length)
  const stepsOf = (id: string) => script.buttons?.find(({ buttonId }) => idOf(buttonId) === id)?.click ?? []
  const controlSteps = stepsOf('controlbtn')
  const openingFile = itemsOf(init)
    .flatMap(({ action, source }) => (action === 'audPlay' ? (source ?? []) : []))
    .filter(Boolean)
    .pop()

  const label = ref((!isTrial && controlSteps[0]?.displayString) || 'Next')
  /** How much of the control button's last sound has been heard, in percent. */
  const dial = ref<number>()
  let nextStep = 0
  let isFooterSpeaking = false
  let recordedAt = -Infinity
  /** The second press of a double one would run the next step, and end the recording that has just begun. */
  const isSecondPress = () => isSlip(performance.now() - recordedAt)

  function display({ action, referances }: IltStepItem, shown: Display) {
    if (action !== 'showContent' && action !== 'hideContent') return
    referances?.forEach((id) => displays.set(idOf(id), action === 'showContent' ? shown : 'none'))
  }

  function run(steps: IltStep[], caller: Caller) {
    if (!answers.includes(caller)) return
    const { turnsChats, interrupts } = isTrial ? {} : CALLERS[caller]
    if (interrupts) sounds.stopAllAudio()
    for (const item of itemsOf(steps)) {
      const { action, source } = item
      const targets = item.referances?.map(idOf) ?? []
      display(item, 'flex')
      if (action === 'audPlay' && source?.length) playFiles(source.filter(Boolean), caller)
      else if (action === 'audPlay' || action === 'audPause') bus.emit('playaudioforilt', targets)
      if (action === 'vidPlay' || action === 'vidPause') bus.emit('playvideoforilt', targets)
      if (isRecording(item)) {
        recordedAt = performance.now()
        bus.emit(action === 'recordStart' ? 'recordstartforilt' : 'recordstopforilt')
      }
      if (action === 'showChat' && turnsChats) bus.emit('showchatevnt')
      if (action === 'hideChat' && turnsChats) {
        displays.set(CONTROL, 'none')
        bus.emit('hidechatevnt')
      }
    }
  }

  function playFiles(files: string[], caller: Caller) {
    if (isTrial) return files.forEach(sounds.play)
    const file = files.pop()
    if (!file) return
    sounds.stopAllAudio()
    const sound = isCartoon && CALLERS[caller].bringsCartoon ? sounds.playInCartoon(file) : sounds.play(file)
    if (caller === 'control') {
      dial.value = 0
      sound.addEventListener('timeupdate', () => (dial.value = (100 * sound.currentTime) / sound.duration || 0))
    }
    if (caller === 'groupFooter') {
      isFooterSpeaking = true
      later(400, () => later(1_100 * (sound.duration || 0), () => (isFooterSpeaking = false)))
    }
  }

  /** A press of the control button. The one after the last step brings the opening state back. */
  function controlButClick() {
    if (isSecondPress()) return
    const step = controlSteps[nextStep++]
    if (!controlSteps.length) return
    if (!step) {
      itemsOf(init).forEach((item) => display(item, isTrial ? 'flex' : 'block'))
      label.value = init[init.length - 1]?.displayString || label.value
      nextStep = 0
      return
    }
    run([step], 'control')
    label.value = controlSteps[nextStep]?.displayString || label.value
    if (nextStep === controlSteps.length && init.length) {
      displays.set(CONTROL, 'none')
      label.value = 'REPEAT'
    }
  }

  /** A button block counts its presses from 0 and never begins anew: past its last step, each runs the first. */
  function stepAt(count: number, id: string): IltStep[] {
    const steps = stepsOf(id)
    return [steps[count] ?? steps[0] ?? []].flat()
  }

  /** Answers false for a press that does not count. */
  function innerButClick(count: number, id: string, caller: 'button' | 'groupFooter'): boolean {
    if (isSecondPress() || (caller === 'groupFooter' && isFooterSpeaking)) return false
    run(stepAt(count, id), caller)
    return true
  }

  function mediumEnded(id: string) {
    run(script.media?.find(({ mediaId }) => idOf(mediaId) === id)?.onended ?? [], 'mediaEnd')
  }

  function toggleOpening() {
    const wasPlaying = sounds.opening === 'playing'
    sounds.stopAllAudio()
    if (!wasPlaying && openingFile) sounds.playOpening(openingFile)
  }

  const isHidden = (id: string) => displays.get(id) === 'none'

  itemsOf(init).forEach((item) => display(item, 'flex'))
  if (openingFile && opensAfter !== undefined) sounds.playOpeningAfter(opensAfter, openingFile)

  return {
    bus,
    sounds,
    displays,
    isHidden,
    label,
    dial,
    hasControl: () => answers.includes('control') && (isTrial || controlSteps.length > 0) && !isHidden(CONTROL),
    /** The ids of the elements that run all their steps at a click. */
    hotspots: answers.includes('hotspot') ? (script.buttons ?? []).map(({ buttonId }) => idOf(buttonId)) : [],
    buttonClick: (id: string) => isSecondPress() || run(stepsOf(id), 'hotspot'),
    controlButClick,
    innerButClick,
    isRecordingStep: (count: number, id: string) => itemsOf(stepAt(count, id)).some(isRecording),
    mediumEnded,
    toggleOpening,
  }
}

export type ScriptRunner = ReturnType<typeof useScriptRunner>
