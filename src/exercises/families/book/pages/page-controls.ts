/** What is heard in the book, as far as other buttons wait for it. */
export interface Playing {
  what: 'read-along' | 'recording'
  page: number
}

interface Happening {
  isDouble: boolean
  playing?: Playing
  /** The page that is being recorded, and those on their way to the server. */
  recording?: number
  saving?: number[]
}

/** Which buttons of a page rest. Two pages that are open together wait for each other. */
export function restingControls(page: number, { isDouble, playing, recording, saving = [] }: Happening) {
  const isRecording = recording !== undefined
  const isReadingAlong = playing?.what === 'read-along'
  const playsElsewhere = playing !== undefined && playing.page !== page
  const isSaving = isDouble && saving.length > 0
  return {
    readAlong: isRecording || playing?.what === 'recording' || playsElsewhere,
    speed: isDouble && (isRecording || isSaving || playing !== undefined),
    record: recording !== page && (isReadingAlong || isRecording || isSaving || (isDouble && playing !== undefined)),
    playRecording: isReadingAlong || isRecording || isSaving || playsElsewhere,
  }
}
