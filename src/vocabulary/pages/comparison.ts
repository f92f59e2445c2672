import { onScopeDispose, type Ref } from 'vue'
import { play } from '@/mixins/playing'

type Sound = Readonly<Ref<HTMLAudioElement | null>>

/** Milliseconds between the model and the learner. */
const PAUSE = 500

/**
 * Plays the model and the learner's recording: alone, in turn or at once. Before there is a recording it is left out; a
 * model that cannot be played is told of, and keeps the recording from nothing.
 */
export function useComparison(model: Sound, learner: Sound) {
  let isLearnerNext = false
  let pause: ReturnType<typeof setTimeout> | undefined

  /** What a sequence has still to play is not played. */
  function callOff() {
    isLearnerNext = false
    clearTimeout(pause)
  }
  onScopeDispose(callOff)

  function start(...sounds: Sound[]) {
    callOff()
    void play(...sounds.flatMap(({ value }) => value ?? []))
  }

  function comparePlaySequence() {
    if (model.value?.error) return start(model, learner)
    start(model)
    isLearnerNext = true
  }

  function comparePlayTogether() {
    for (const { value } of [model, learner]) if (value) value.currentTime = 0
    start(model, learner)
  }

  /** For the `ended` of both sounds. */
  function ended({ target }: Event) {
    if (target instanceof HTMLAudioElement) target.currentTime = 0
    if (isLearnerNext && target === model.value) pause = setTimeout(() => start(learner), PAUSE)
  }

  return {
    playAudio: () => start(model),
    recordedPlay: () => start(learner),
    comparePlaySequence,
    comparePlayTogether,
    ended,
    callOff,
  }
}
