/*
 * Sets the rules of a book whose answer is an array with one entry for each page, page k at k - 1.
 * The entries come from the reading log for a learner and start empty for others. recordStates
 * compares them with the pages that ask for a recording, and both the check for completeness and
 * the reminder rest on its two counts.
 */
import type { AssetContent } from '@records/content/asset-content'
import type { PageRecordEntry } from '@records/work/user-log'
import { fetchedOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, fieldsIn, listIn, textIn, textsIn } from '@/exercises/review/review'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import { bookOf, recordablePages } from './page-list'
import { emptyEntries, openReadingLog } from './recordings/reading-log'

function recordStates(item: AssetContent, entries: PageRecordEntry[]) {
  const pages = recordablePages(bookOf(item))
  return { total: pages.length, recorded: pages.filter((page) => entries[page - 1]?.recordedAudio).length }
}

const recordedPages = byAttempt((_item, ans, ratings) =>
  listIn(ans).flatMap((entry, place) => {
    // Past answers are read field by field as unknown data; a page without an upload gives no
    // piece, but still counts in the numbering.
    const { recordedAudio, visitedOn } = fieldsIn(entry)
    const upload = textIn(recordedAudio)
    const when = `(Recorded on: ${textsIn(visitedOn).pop() ?? ''})`
    return upload ? { label: `Page ${place + 1}`, pieces: [{ upload }, { rating: ratings[place] }, when] } : []
  }),
)

/** A picture book, some of whose pages the learner reads aloud: one entry for each page, as in the reading log. */
export const book: ExerciseRules<PageRecordEntry[]> = {
  async prepare(item, { isLearner, isPreview, isReview, assignmentID }) {
    if (isLearner) {
      try {
        return (await openReadingLog(item, assignmentID)).pagesRecord
      } catch (error) {
        console.warn('The book opens without its reading log; the first recording asks for it again', error)
      }
    } else if (!isPreview && !isReview) {
      // Not awaited, so the book opens without waiting for this log entry.
      void useActivityLog().insertLog({ verb: 'courseView', context: { assetId: item.assetId } })
    }
    // A learner whose log could not be opened also gets here, since the catch does not throw
    // again.
    return emptyEntries(item)
  },
  blank: emptyEntries,
  opening: fetchedOf<PageRecordEntry[]>,
  // A book with no page to record counts as answered, because 0 equals 0.
  isAnswered(item, entries) {
    const { recorded, total } = recordStates(item, entries)
    return recorded === total
  },
  reminder(item, entries) {
    const { recorded, total } = recordStates(item, entries)
    return {
      title: `${recorded} / ${total} \u00a0pages recorded`,
      mainMessage: 'You need to record all pages',
      percent: Math.floor((100 * recorded) / total),
    }
  },
  review: (item, past) => recordedPages(item, past).slice(0, 1),
  canSubmit: unlessPresentation,
  isEvaluatedByPeople: () => true,
  needsRecording: true,
  keepsRecordings: true,
  layout: 'book',
  offers: ['next'],
  submittedNotice: "Don't forget to finish",
}
