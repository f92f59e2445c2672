import type { AssetContent, Media } from '@records/content/asset-content'
import { Unusable } from '@/api/refusals'
import { askOnPage, fetchDrawing, readDrawing } from '@/components/drawing/drawing'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { fieldsIn, listIn, markedOption } from '@/exercises/review/review'

/** Its drawing, and the words that go with it. An exercise has one. */
export const sheetOf = (item: AssetContent) => rowsOf<{ text?: string; media?: Media }>(item)[0] ?? {}

export interface Sheet<Part> {
  markup: string
  /** What is to be done in it, in the order of the drawing. */
  parts: Part[]
}

interface Kind<Part, Answer> {
  partsIn(drawing: SVGSVGElement): Part[]
  verdicts(item: AssetContent, answer: Answer): boolean[]
  allAnswers(item: AssetContent, answer: Answer): unknown
  isAnswered(item: AssetContent, answer: Answer): boolean
}

/** What painting and joining share: the key is read from the drawing, and the record keeps how much was right. */
export function drawingRules<Part, Answer>({ partsIn, verdicts, allAnswers, isAnswered }: Kind<Part, Answer>) {
  const countRight = (item: AssetContent, answer: Answer) => verdicts(item, answer).filter(Boolean).length
  return {
    async prepare(item): Promise<Sheet<Part>> {
      const markup = await fetchDrawing(sheetOf(item).media?.image ?? '')
      const parts = askOnPage(readDrawing(markup), partsIn)
      if (!parts.length) throw new Unusable('There is nothing to do in this drawing')
      return { markup, parts }
    },
    isAnswered,
    verdicts,
    logged: (item, answer, tries) => ({
      allAnswers: allAnswers(item, answer),
      totalCount: verdicts(item, answer).length,
      correctCount: countRight(item, answer),
      attempted: isAnswered(item, answer),
      attempts: tries.map((tried) => countRight(item, tried)),
    }),
    review: (_item, { answers }) =>
      answers.map(fieldsIn).map(({ attempts, totalCount }, place) => {
        const [right, total] = [Number(listIn(attempts)[place]) || 0, Number(totalCount) || 0]
        const rows = [markedOption(0, `${right}/${total}`, total > 0 && right === total)]
        return { heading: `Attempt : ${place + 1}`, rows }
      }),
  } satisfies Partial<ExerciseRules<Answer>>
}
