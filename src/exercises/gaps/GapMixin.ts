/*
 * Joins the shared exercise state with the layout of gaps in a text. Items are derived from the
 * exercise as pieces of text and gap positions, `fill` hands a changed answer to `give`, and the
 * marks are read from one flat list of verdicts, which has to follow the order of items and their
 * gaps.
 */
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
        if (piece.list === undefined) return piece
        // The marker's number names an answer list, not a position, so the list is looked up among
        // the gaps by identity. A number without a list yields a fresh array, which is not found,
        // and the marker is dropped.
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

  /** Where an item's verdicts stand in the one list over all items. */
  function verdictsOf(item: number): boolean[] {
    // With answers of 2 and 3 gaps, item 1 starts at 2 and takes verdicts 2 to 4.
    const before = answer.value.slice(0, item).flat().length
    return verdicts.value.slice(before, before + (answer.value[item]?.length ?? 0))
  }

  function gapMark(item: number, gap: number): 'right' | 'wrong' | undefined {
    // A shown key marks the gap right whatever was given; without verdicts the result is
    // undefined, and there is no mark.
    const verdict = keyShown.value || verdictsOf(item)[gap]
    return verdict === undefined ? undefined : verdict ? 'right' : 'wrong'
  }

  function itemMark(item: number): 'right' | 'wrong' | undefined {
    if (!items.value[item]?.gaps.length || (!keyShown.value && !verdicts.value.length)) return undefined
    return verdictsOf(item).includes(false) ? 'wrong' : 'right'
  }

  return { ...exercise, items, fill, textIn, gapMark, itemMark }
}
