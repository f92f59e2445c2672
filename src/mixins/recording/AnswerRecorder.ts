import { inject, onScopeDispose, provide, reactive, ref, type InjectionKey } from 'vue'
import { lineIsBack, socket, whileAwaited } from '@/api/server-client'
import { createUpload } from '@/api/uploads'
import { silence } from '@/mixins/playing'
import { afterPaint } from '../screen/after-paint'
import { notify, notifyFailure } from '../screen/notices'
import { startRecording, type Recording } from './microphone'
import { finishRecording, useSinglePresses } from './slips'

/** What the learner said last for an item; it can be heard at once, whether the server has it or not. */
export interface SpokenAnswer {
  file: Blob
  url: string
  /** From when the server has the file. */
  uploadId?: string
  state: 'sending' | 'stored' | 'kept here'
}

/**
 * Ends the recording that runs and sends all that the server lacks: an answer is complete only then. False when a
 * recording could not be sent; the learner has been told.
 */
type HandIn = () => Promise<boolean>

/** What a page knows of the recorders within it. Those of a preview inside it are the preview's own. */
interface AnswerRecorders {
  handIns: Set<HandIn>
  /** All of these at once. */
  handIn: HandIn
  /** The microphone could not be started: the answer may never be complete. */
  hasFailed: boolean
  /** The page is being left: a recording that cannot be sent now will not be sent again. */
  isLeft: boolean
}

const key: InjectionKey<AnswerRecorders> = Symbol('answer recorders')

export function provideAnswerRecorders(): AnswerRecorders {
  const handIns = new Set<HandIn>()
  const handIn = async () => (await Promise.all([...handIns].map((own) => own()))).every(Boolean)
  const recorders = reactive({ handIns, handIn, hasFailed: false, isLeft: false })
  provide(key, recorders)
  return recorders
}

/**
 * Records spoken answers, one item at a time. `keep` gets the stored file's id for the item; a file that could not be
 * sent or kept stays here, and is sent again at the learner's wish or when the server is back. A trial sends nothing:
 * `keep` gets the recording's address in this page. Without `keep` it is only practice: nothing depends on the server's
 * copy, and nobody is troubled when that fails.
 */
export function useAnswerRecorder(keep?: (uploadId: string, item: number) => unknown, { isTrial = false } = {}) {
  /** The item that is being recorded. */
  const recording = ref<number>()
  /** The microphone is being opened: what is said now would be lost. */
  const isOpening = ref(false)
  const spoken = reactive(new Map<number, SpokenAnswer>())
  let opened: Recording | undefined
  /** There was an answer before the one that is being recorded. */
  let hasEarlier = false
  const underWay = new Set<Promise<void>>()
  /** Whoever waits until all is sent, such as a Save. */
  let waiting = 0
  /** The page has been left, or shows something else: nothing is kept here any longer. */
  let isGone = false
  const left = new Promise<void>((end) => onScopeDispose(end))
  const isSinglePress = useSinglePresses()

  async function upload(file: Blob): Promise<string> {
    // A file that is on its way waits for minutes. Whoever has no line when it begins is told sooner.
    await lineIsBack()
    const sending = createUpload(file, { type: 'recording' })
    // Whoever has left the page waits for it no longer.
    await whileAwaited(() => Promise.race([sending, left]))
    return sending
  }

  function awaited(work: Promise<void>): Promise<void> {
    underWay.add(work)
    return work.finally(() => underWay.delete(work))
  }

  /** The press of an item's microphone button; whether the item `isAnswered` from an earlier visit, only its owner knows. */
  async function toggleRecording(item: number, isAnswered = false) {
    if (!isSinglePress(item)) return
    if (recording.value !== undefined && recording.value !== item) return notify('Recording..')
    if (recording.value === item) return endRecording()
    hasEarlier = isAnswered || spoken.has(item)
    await start(item)
  }

  async function endRecording() {
    if (recording.value !== undefined) await awaited(stop(recording.value))
  }

  async function start(item: number) {
    silence()
    recording.value = item
    isOpening.value = true
    const granted = await startRecording(() => void endRecording())
    isOpening.value = false
    if (!granted) {
      recording.value = undefined
      if (page?.handIns.has(handIn)) page.hasFailed = true
      return
    }
    // Pressed again, or gone, before the microphone was granted: nothing was recorded.
    if (recording.value !== item || opened) await granted.stop()
    else opened = granted
  }

  async function stop(item: number) {
    await afterPaint()
    // A second press, or Submit, may have ended it meanwhile.
    if (recording.value === item) await finish(item)
  }

  function release(): Promise<Blob> | undefined {
    const file = opened && finishRecording(opened, hasEarlier)
    opened = undefined
    recording.value = undefined
    return file
  }

  async function finish(item: number) {
    const file = await release()
    if (!file) return
    forget(item)
    spoken.set(item, { file, url: URL.createObjectURL(file), state: 'sending' })
    await store(item)
  }

  function forget(item: number) {
    URL.revokeObjectURL(spoken.get(item)?.url ?? '')
    spoken.delete(item)
  }

  const send = (item: number) => awaited(store(item))

  async function store(item: number) {
    const answer = spoken.get(item)
    if (!answer) return
    answer.state = 'sending'
    try {
      answer.uploadId ??= isTrial ? answer.url : await upload(answer.file)
      // A newer recording of the same item may have taken its place meanwhile.
      if (spoken.get(item) === answer) await keep?.(answer.uploadId, item)
      answer.state = 'stored'
    } catch (error) {
      // A page with a way out of its own has waited before it was left, and has told what did not arrive.
      const isDropped = isGone && (page || !waiting)
      if (!keep || isDropped) return console.warn('A recording could not be sent', error)
      answer.state = 'kept here'
      const whatIsLeft = page?.isLeft || isGone ? '' : ' It is kept here: please send it again.'
      notifyFailure(error, `Your recording could not be sent.${whatIsLeft}`)
    }
  }

  function sendKept() {
    spoken.forEach(({ state }, item) => state === 'kept here' && void send(item))
  }
  socket.on('connect', sendKept)

  async function handIn(): Promise<boolean> {
    const running = recording.value
    if (running !== undefined) void awaited(finish(running))
    sendKept()
    waiting++
    while (underWay.size) await Promise.all(underWay)
    waiting--
    return [...spoken.values()].every(({ state }) => state === 'stored')
  }
  const page = keep && inject(key, undefined)
  page?.handIns.add(handIn)

  onScopeDispose(() => {
    isGone = true
    if (page?.handIns.delete(handIn)) page.hasFailed = false
    socket.off('connect', sendKept)
    void release()
    spoken.forEach(({ url }) => URL.revokeObjectURL(url))
  })

  return { recording, isOpening, spoken, toggleRecording, endRecording, forget, handIn, sendAgain: send }
}
