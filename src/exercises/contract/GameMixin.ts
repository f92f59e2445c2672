import '../widgets/exercise.css'
import type { ExerciseProps, ExerciseRules } from './contract'
import { useExerciseHost } from './exercise-host'

/** All between the page and a game that paces itself. The rules' `outcome` turns its last answer into the record. */
export function useGame<Answer>(props: ExerciseProps, _rules: ExerciseRules<Answer>) {
  const { store, bus } = useExerciseHost()

  /**
   * What was submitted so far, as the game's own clock would leave it: an exam may end at any moment. Once it `isOver`
   * the bar offers the way on. Only the first end counts.
   */
  function handOver(answer: Answer, isOver: boolean) {
    const index = props.currentExnum
    if (index === undefined) return
    store.setExeAttempt(index, true)
    store.setUserAnswer(index, answer)
    bus.emit(isOver ? 'showfinishornext' : 'game-goes-on')
  }

  return { handOver, isReview: props.pagefrom === 'Report' }
}
