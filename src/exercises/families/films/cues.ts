import { onMounted, reactive, ref, watch, type Ref } from 'vue'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { secondsIn, type Film } from './film'
import type { StoredTrack } from './media-asset'

const KINDS: TextTrackKind[] = ['subtitles', 'captions', 'descriptions', 'chapters', 'metadata']

/** In the order of their beginnings; one whose times cannot be read is left out. */
const cuesOf = ({ cues = [] }: StoredTrack = {}) =>
  cues
    .map(({ start, end, text }) => ({ start: secondsIn(start), end: secondsIn(end), text: unescapeUnicode(text) }))
    .filter(({ start, end }) => start <= end)
    .sort((one, other) => one.start - other.start)

/** The film stops wherever it enters a cue of any track. Skipping and the switch know only the last track. */
export function useCues(element: Readonly<Ref<HTMLMediaElement | null>>, film: Film, tracks: StoredTrack[]) {
  const areOn = ref(true)
  const starts = cuesOf(tracks[tracks.length - 1]).map(({ start }) => start)
  let lastTrack: TextTrack | undefined
  /** The cue that "Next Cue" goes to. Playing does not move it. */
  let counter = 0

  function addMediaTrack(stored: StoredTrack) {
    const { kind, label, lang, mode = 'hidden' } = stored.track ?? {}
    lastTrack = element.value?.addTextTrack(KINDS.find((known) => known === kind) ?? 'subtitles', label, lang)
    if (!lastTrack) return
    for (const { start, end, text } of cuesOf(stored)) {
      const cue = new VTTCue(start, end, text)
      cue.addEventListener('enter', film.pause)
      lastTrack.addCue(cue)
    }
    lastTrack.mode = mode
  }
  onMounted(() => tracks.forEach(addMediaTrack))
  watch(areOn, (on) => lastTrack && (lastTrack.mode = on ? 'showing' : 'disabled'))

  function skipTo(seconds = 0) {
    film.pause()
    film.seek(seconds)
  }

  const canSkip = () => lastTrack?.mode !== 'disabled'

  return reactive({
    areOn,
    next() {
      if (canSkip() && counter < starts.length) skipTo(starts[counter++])
    },
    previous() {
      if (!canSkip()) return
      if (counter) skipTo(starts[--counter])
      else film.seek(0)
    },
    rewind() {
      counter = 0
      skipTo(0)
    },
  })
}
