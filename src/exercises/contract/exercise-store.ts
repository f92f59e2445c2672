import type { AnswerSlots, AssetContent } from '@records/content/asset-content'
import { reactive } from 'vue'

/**
 * What has been answered so far in the exercises of one place. An entry of `exerciseJson` and the exercise's `jsonEx`
 * are the same object: an answer written here is seen everywhere at once.
 */
export function createExerciseStore(items: AssetContent[], evaluationExeOrNot: string[] = []) {
  const setter =
    <Slot extends keyof AnswerSlots>(slot: Slot) =>
    (index: number, value: AnswerSlots[Slot]): void => {
      const options = store.exerciseJson[index]?.content.epage.options
      if (options) Object.assign(options, { [slot]: value })
    }

  const store = reactive({
    exerciseJson: items,
    /** Asset ids of the exercises that a teacher evaluates. */
    evaluationExeOrNot,
    /** The learner's own stars (1 to 5) for the answers on screen, in exercises that are recorded or written freely. */
    studentEvaluation: [] as (number | null)[],

    setUserAnswer: setter('user_answer'),
    setShowAnswer: setter('showanswervalue'),
    setExeAttempt: setter('exeattempt'),
    setCorrectAttempt: setter('correct'),
    setDisableOptions: setter('disableoptions'),
    setStudentEvaluation(ratings: (number | null)[]): void {
      store.studentEvaluation = ratings
    },
  })
  return store
}
