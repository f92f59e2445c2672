import type { AssetContent, Media } from '@records/content/asset-content'
import { byAttempt, markedOption, textsIn } from '@/exercises/review/review'
import { placesIn } from '@/exercises/widgets/places-in'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'

interface Sentence {
  text: string
  media?: Media
}

export const sentencesOf = rowsOf<Sentence>

/** The sentence to build; only the first one of an item is jumbled. */
const sentenceOf = (item: AssetContent) => unescapeUnicode(sentencesOf(item)[0]?.text)

export const wordsOf = (item: AssetContent): string[] => sentenceOf(item).split(' ')

/** Which of the words stand in the answer, by their place in the sentence. */
export const placesOf = (words: string[], answer: string[]): number[] =>
  placesIn(words, answer).filter((place) => place >= 0)

/** The words of a sentence, to be put in order. The answer is the list of words placed so far. */
export const jumbleWord: ExerciseRules<string[]> = {
  blank: () => [],
  isAnswered: (_item, answer) => answer.length > 0,
  refusesSilently: true,
  canSubmit: unlessPresentation,
  asked: (item) => wordsOf(item).filter(Boolean),
  verdicts: (item, answer) => [answer.join(' ') === sentenceOf(item)],
  solution: wordsOf,
  key: (item) => [sentenceOf(item)],
  logged: (_item, answer) => [answer.join(' ')],
  review: byAttempt((item, ans) => {
    const [sentence = ''] = textsIn(ans)
    return [markedOption(0, sentence, sentence === sentenceOf(item))]
  }),
}
