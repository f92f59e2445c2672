import type { AnswerSlots, AssetContent } from '@records/asset-content'
import { defineStore } from 'pinia'

type Slot = keyof AnswerSlots

/**
 * The exercises in play and what the learner has answered so far. The player's list, `exerciseJson`, the exercise's
 * `jsonEx` and `currentQueJson` are the same objects: an answer written here is seen everywhere at once.
 */
export const useExercises = defineStore('exercises', {
  state: () => ({
    exerciseJson: null as AssetContent[] | null,
    currentQueJson: null as AssetContent | null,
    /** Asset ids of the exercises in play that a teacher evaluates. */
    evaluationExeOrNot: [] as string[],
    /** The learner's own stars (1 to 5) for the answers on screen, in exercises that are recorded or written freely. */
    studentEvaluation: [] as (number | null)[],
    /** Pages of a book that want a recording, and those that have one. */
    recordStates: { total: 0, recorded: 0 },
  }),
  actions: {
    setExerciseJson(items: AssetContent[]) {
      this.exerciseJson = items
    },
    setCurrentQueJson(item: AssetContent) {
      this.currentQueJson = item
    },
    clearExersiceData() {
      this.exerciseJson = null
      this.currentQueJson = null
    },
    setSlot<Name extends Slot>(index: number, slot: Name, value: AnswerSlots[Name]) {
      const options = this.exerciseJson?.[index]?.content.epage.options
      if (options) Object.assign(options, { [slot]: value })
    },
    setUserAnswer(index: number, answer: unknown) {
      this.setSlot(index, 'user_answer', answer)
    },
    setShowAnswer(index: number, shown: boolean) {
      this.setSlot(index, 'showanswervalue', shown)
    },
    setExeAttempt(index: number, begun: boolean) {
      this.setSlot(index, 'exeattempt', begun)
    },
    setCorrectAttempt(index: number, correct: boolean) {
      this.setSlot(index, 'correct', correct)
    },
    setDisableOptions(index: number, locked: boolean) {
      this.setSlot(index, 'disableoptions', locked)
    },
    setEvaluationExeOrNot(assetIds: string[]) {
      this.evaluationExeOrNot = assetIds
    },
    setStudentEvaluation(ratings: (number | null)[]) {
      this.studentEvaluation = ratings
    },
    setRecordStates(total: number, recorded: number) {
      this.recordStates = { total, recorded }
    },
  },
})
