import type { BookOutcome } from './user-log'

/** The pages of a reading log, with what another copy of it has recorded of those that are still empty here. */
export function joinedPages({ pagesRecord: pages }: BookOutcome, { pagesRecord: others }: BookOutcome): BookOutcome {
  const joined = pages.map((page, place) => {
    const other = others[place]
    return !page.recordedAudio && other?.recordedAudio ? other : page
  })
  return { pagesRecord: [...joined, ...others.slice(pages.length)] }
}
