/** The exercise whose number it is answers at once, by a call of `attemptResult`: false when everything is right. */
export type Check = [index: number, again: false, attemptResult: (anyWrong: boolean) => void]

/** What an exercise, its page and the bar tell each other. An index is an exercise's place in the list that is played. */
export interface ExerciseEvents {
  // Footer bar -> exercise page
  'attempt-from-footer': []
  'showanswer-from-footer': []
  'getnext-from-footer': []
  'getprev-from-footer': []
  /** The exercise's number, from 1. */
  'gettoasset-from-footer': [number: number]
  'finishtest-from-footer': []

  // Exercise page -> exercise: compare the answer with the key
  'check-answer-attempt': Check
  'check-answer-attempt-again': Check
  'check-answer-attempt-thesaurus': Check
  'check-answer-attempt-true-false': Check
  'fib-typo-answer-attempt': Check
  // ... start again with an empty answer
  'reset-all-options': [index: number]
  'reset-all-options-fibtypo': [index: number]
  'reset-all-options-true-false': [index: number]
  // ... take no input, take input again
  'disable-inputs': [index?: number]
  'enable-inputs': [index?: number]

  // Exercise -> exercise page
  /** Something was submitted in a self-paced exercise. */
  'game-goes-on': []
  /** ... and it is done. */
  showfinishornext: []

  // Exercise page -> footer bar
  /** An answer went to people for evaluation. */
  'verification-bus': []

  // Footer bar -> exercise
  /** Show the stars for the learner's own rating. */
  evaluationOnForStudent: []
}
