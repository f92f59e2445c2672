import type { AssetContent } from '@records/content/asset-content'
import type { AttemptLog, AttemptOutcome } from '@records/work/user-log'
import { extend } from 'quasar'
import { app } from '@/api/server-client'
import { fieldsIn, listIn, textIn } from '@/exercises/review/review'

/** What stands in the way of an evaluation; its words are shown like those of a refusal by the server. */
export class Obstacle extends Error {
  code = 409
}

export async function findAttempt(id: number): Promise<AttemptLog> {
  const { data } = await app.service('user-logs').find({ query: { id } })
  if (!data[0]) throw new Obstacle('This attempt is no longer on record.')
  return data[0] as AttemptLog
}

/** One answer for each item; of a book the recording of each page, "" where there is none. */
export function answersOf({ userAnswer, assetType }: AttemptOutcome): unknown[] {
  return listIn(userAnswer?.[0]?.ans).map((entry) =>
    assetType.value === 'BOOK' ? textIn(fieldsIn(entry).recordedAudio).replace(/^null$/, '') : listIn(entry)[0],
  )
}

/** A copy of the exercise that holds a learner's answers. */
export function withAnswers(exercise: AssetContent, user_answer: unknown[]): AssetContent {
  const copy = extend<AssetContent>(true, {}, exercise)
  copy.content.epage.options.user_answer = user_answer
  return copy
}

export const answersIn = (item: AssetContent): unknown[] => listIn(item.content.epage.options.user_answer)
