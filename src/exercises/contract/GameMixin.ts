import '../widgets/exercise.css'
import type { ExerciseProps, ExerciseRules } from './contract'
import { useExerciseHost } from './exercise-host'

/** All between the page and a game that paces itself. The rules' `outcome` turns its last answer into the record. */
export function useGame<Answer>(props: ExerciseProps, _rules: ExerciseRules<Answer>) {
  const { store, bus } = useExerciseHost()

  /** The game is over, and the bar offers the way on. Only the first end counts. */
  function end(answer: Answer) {
    const index = props.currentExnum
    if (index === undefined) return
    store.setExeAttempt(index, true)
    store.setUserAnswer(index, answer)
    bus.emit('showfinishornext')
  }

  return { end, isReview: props.pagefrom === 'Report' }
}
