import { ref } from 'vue'
import { onBusEvent } from '@/mixins/EventBus'
import { useExercises } from '@/store/exercises'

/** The stars with which learners rate what they said or wrote, once it is submitted. */
export function useSelfRating() {
  const store = useExercises()
  const starsShown = ref(false)
  /** Stars by row; a row without a rating has none. */
  const stars = ref<(number | null)[]>([])

  function rate(row: number, value: number) {
    const ratings = [...stars.value]
    ratings[row] = value
    stars.value = Array.from(ratings, (rating) => rating ?? null)
    store.setStudentEvaluation(stars.value)
  }

  onBusEvent('evaluationOnForStudent', () => (starsShown.value = true))

  return { starsShown, stars, rate }
}
