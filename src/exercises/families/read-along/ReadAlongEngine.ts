import { onScopeDispose, ref, type Ref } from 'vue'
import { getCurrentWord, type PassageWord } from './passage'

/** Seconds: far enough into a word that no rounding lands in the one before. */
const NUDGE = 0.01

/** Knows which word a narration is at. Its element calls `selectCurrentWord` at every start, halt and change of speed. */
export function useReadAlongEngine(words: Readonly<Ref<PassageWord[]>>, audio: Readonly<Ref<HTMLAudioElement | null>>) {
  /** The index of the word that is lit. */
  const speaking = ref<number>()
  let nextChange: ReturnType<typeof setTimeout>
  let stallCheck: ReturnType<typeof setTimeout>

  /** The sound's own clock is asked at every change, so that no pause or speed puts the marks out of step. */
  function follow(marksComingWord: boolean) {
    clearTimeout(nextChange)
    if (!audio.value) return
    const { currentTime, paused, playbackRate } = audio.value
    const word = getCurrentWord(words.value, currentTime)
    const isComing = word !== undefined && currentTime < word.begin
    speaking.value = !isComing || marksComingWord ? word?.index : undefined
    if (!word || paused) return
    const seconds = ((isComing ? word.begin : word.begin + word.dur) - currentTime) / (playbackRate || 1)
    nextChange = setTimeout(() => follow(isComing && marksComingWord), Math.max(seconds * 1000, 10))
  }

  function selectCurrentWord() {
    // At rest at its start, the text is unmarked.
    follow(!audio.value?.paused || audio.value.currentTime > 0)
  }

  /** Some browsers hang after a jump until they are moved once more. */
  function afterSeek() {
    selectCurrentWord()
    const landed = audio.value?.currentTime
    clearTimeout(stallCheck)
    stallCheck = setTimeout(() => {
      if (audio.value && !audio.value.paused && audio.value.currentTime === landed) audio.value.currentTime += NUDGE
    }, 500)
  }

  function moveTo({ begin }: PassageWord) {
    if (!audio.value || Number.isNaN(begin)) return
    audio.value.currentTime = begin + NUDGE
    selectCurrentWord()
  }

  onScopeDispose(() => [nextChange, stallCheck].forEach(clearTimeout))

  return { speaking, selectCurrentWord, afterSeek, moveTo }
}
