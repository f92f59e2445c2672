import { computed } from 'vue'
import type { ExerciseProps, ExerciseRules } from '../contract'
import { useExercise } from '../ExerciseMixin'
import { accepted, gapsOf, itemsOf, type GapAnswer } from './gap-rules'
import { piecesOf } from './gap-text'

/** What the exercises with gaps share: typed, dragged or picked from a list. */
export function useGaps(props: ExerciseProps, rules: ExerciseRules<GapAnswer>, onStart?: () => void) {
  const exercise = useExercise(props, rules, onStart)
  const { answer, give, keyShown, verdicts } = exercise

  const items = computed(() =>
    itemsOf(props.jsonEx).map((item) => {
      const gaps = gapsOf(item)
      const pieces = piecesOf(item.text).flatMap((piece) => {
        if ('text' in piece) return piece
        const gap = gaps.indexOf(item.answer[piece.list] ?? [])
        return gap < 0 ? [] : { gap }
      })
      return { media: item.media, gaps, pieces }
    }),
  )

  function fill(item: number, gap: number, text: string) {
    give(answer.value.map((texts, i) => (i === item ? texts.map((was, g) => (g === gap ? text : was)) : texts)))
  }

  /** What a gap holds; when the key is shown, everything that fills it rightly. */
  function textIn(item: number, gap: number): string {
    if (keyShown.value) return accepted(items.value[item]?.gaps[gap] ?? []).join(' | ')
    return answer.value[item]?.[gap] ?? ''
  }

  function mark(item: number, gap: number): 'right' | 'wrong' | undefined {
    if (keyShown.value) return 'right'
    const gapsBefore = answer.value.slice(0, item).flat().length
    const verdict = verdicts.value[gapsBefore + gap]
    return verdict === undefined ? undefined : verdict ? 'right' : 'wrong'
  }

  return { ...exercise, items, fill, textIn, mark }
}
