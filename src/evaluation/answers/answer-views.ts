import type { AssetContent } from '@records/content/asset-content'
import type { Component } from 'vue'
import { rowsOf } from '@/exercises/contract/contract'
import { bookOf, recordablePages } from '@/exercises/families/book/page-list'
import { fetchWords } from '@/exercises/families/word-study/words-wave'
import { answersIn } from '../attempt'
import type { Rateable } from '../page/evaluation'
import EvaluateBook from './EvaluateBook.vue'
import EvaluateContextInfo from './EvaluateContextInfo.vue'
import EvaluateDictation from './EvaluateDictation.vue'
import EvaluateNotebox from './EvaluateNotebox.vue'
import EvaluateReadAlong from './EvaluateReadAlong.vue'
import EvaluateRecording from './EvaluateRecording.vue'
import EvaluateWordswave from './EvaluateWordswave.vue'

/** How a teacher meets the answers to one type of exercise. */
interface AnswerView {
  /** Takes the exercise as `jsonEx`, and the list of ratings as its model. */
  component?: Component
  /** What it needs from the server; it finds that in the exercise's `fetched`. */
  prepare?: (item: AssetContent) => Promise<unknown>
  rateable: (item: AssetContent) => Rateable
}

const each = (count: number): Rateable => ({ totalQue: count, entries: count })
const eachRow = (item: AssetContent) => each(rowsOf(item).length)

const answerViews: Record<string, AnswerView> = {
  DIC: { component: EvaluateDictation, rateable: eachRow },
  REC: { component: EvaluateRecording, rateable: eachRow },
  NB: { component: EvaluateNotebox, rateable: eachRow },
  RA: { component: EvaluateReadAlong, rateable: () => each(1) },
  CI: { component: EvaluateContextInfo, rateable: (item) => each(answersIn(item).length) },
  WW: { component: EvaluateWordswave, prepare: fetchWords, rateable: eachRow },
  BOOK: {
    component: EvaluateBook,
    rateable: (item) => ({ totalQue: recordablePages(bookOf(item)).length, entries: bookOf(item).pages.length }),
  },
}

/** Any other type has nothing to show and nothing to rate. */
export const answerViewOf = (item: AssetContent): AnswerView =>
  answerViews[item.content.info.asset_type_alias] ?? { rateable: () => each(0) }
