import type { BookOutcome } from './user-log'

/** The pages of a reading log, and what another copy of it has recorded of those that are still empty here. */
export const joinedPages = ({ pagesRecord }: BookOutcome, other: BookOutcome): BookOutcome => {
  const longer = pagesRecord.length < other.pagesRecord.length ? other.pagesRecord : pagesRecord
  return {
    pagesRecord: longer.map((_, place) => {
      const [page, theirs] = [pagesRecord[place], other.pagesRecord[place]]
      return (page?.recordedAudio ? page : theirs?.recordedAudio ? theirs : (page ?? theirs)) ?? emptyPage
    }),
  }
}

const emptyPage = { visitedOn: [], recordedAudio: null }
