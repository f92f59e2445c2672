import { computed } from 'vue'
import type { ExerciseProps, ExerciseRules, Verdict } from '@/exercises/contract/contract'
import { useExercise } from '@/exercises/contract/ExerciseMixin'
import { replaced } from '@/exercises/widgets/replaced'
import { accepted, gapsOf, itemsOf, shownPieces, type GapAnswer } from './gap-rules'

/** What the exercises with gaps share: typed, dragged or picked from a list. */
export function useGaps(props: ExerciseProps, rules: ExerciseRules<GapAnswer>, onStart?: () => void) {
  const exercise = useExercise(props, rules, onStart)
  const { answer, give, keyShown, mark } = exercise

  const items = computed(() =>
    itemsOf(props.jsonEx).map((item) => ({ media: item.media, gaps: gapsOf(item), pieces: shownPieces(item) })),
  )

  function fill(item: number, gap: number, text: string) {
    give(replaced(answer.value, item, replaced(answer.value[item] ?? [], gap, text)))
  }

  /** What a gap holds; when the key is shown, everything that fills it rightly. */
  function textIn(item: number, gap: number): string {
    if (keyShown.value) return accepted(items.value[item]?.gaps[gap] ?? []).join(' | ')
    return answer.value[item]?.[gap] ?? ''
  }

  /** A gap's place among those of all items: so are the verdicts kept, and so are gaps named. */
  const placeOf = (item: number, gap: number) => answer.value.slice(0, item).flat().length + gap

  const gapName = (item: number, gap: number) => `Gap ${placeOf(item, gap) + 1}`

  const gapMark = (item: number, gap: number): Verdict | undefined =>
    mark(placeOf(item, gap), (texts) => texts[item]?.[gap])

  /** An item is right when all of its gaps are. */
  function itemMark(item: number): Verdict | undefined {
    const marks = (items.value[item]?.gaps ?? []).map((_gap, position) => gapMark(item, position))
    if (!marks.length || marks.includes(undefined)) return undefined
    return marks.includes('wrong') ? 'wrong' : 'right'
  }

  return { ...exercise, items, fill, textIn, gapName, gapMark, itemMark }
}
