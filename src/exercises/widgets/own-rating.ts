import { ref } from 'vue'
import { useExerciseHost } from '../contract/exercise-host'

/** The stars with which learners rate what they said or wrote, once it is submitted. */
export function useOwnRating() {
  const { store, bus } = useExerciseHost()
  const starsShown = ref(false)
  /** Stars by row; a row without a rating has none. */
  const stars = ref<(number | null)[]>([])

  function rate(row: number, value: number) {
    const ratings = [...stars.value]
    ratings[row] = value
    stars.value = Array.from(ratings, (rating) => rating ?? null)
    store.setStudentEvaluation(stars.value)
  }

  bus.on('evaluationOnForStudent', () => (starsShown.value = true))

  return { starsShown, stars, rate }
}
