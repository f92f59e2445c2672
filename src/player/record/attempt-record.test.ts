/*
 * Builds small exercises with made-up attempts, passes them to recordOf and compares the record
 * that comes out. The helper left() fills in a whole Work for a learner at an ordinary assignment,
 * and each test overrides only the fields it is about. The cases go from scoring by a key, over
 * rating by people and games that score themselves, to visits that leave no record or an unscored
 * one.
 */
import { expect, test } from 'vitest'
import { nothingToSubmit } from '@/exercises/contract/contract'
import { recording } from '@/exercises/families/recording/recording'
import { answerOf } from '@/exercises/families/word-games/word-spell'
import { exerciseItem } from '../../../tests/client/exercise-item'
import { typeOf } from '../session/type-of'
import { recordOf, type Work } from './attempt-record'
import { playerOptions } from '../session/player-options'
import { enter } from '../session/visit'

/**
 * One gap takes a list of accepted words; here the list has a single entry.
 */
const accept = (value: string) => [{ value, status: true }]
const fourGaps = exerciseItem('FIB', [{ text: '', answer: ['went', 'sat', 'caught', 'kept'].map(accept) }])
/**
 * The number of right options matters: with one, a choice is all or nothing; with two, each option
 * counts by itself.
 */
const oneOfFour = exerciseItem('MC', [{ answer: true }, { answer: false }, { answer: false }, { answer: false }])
const twoOfFour = exerciseItem('MC', [{ answer: true }, { answer: true }, { answer: false }, { answer: false }])
const sentences = exerciseItem('REC', [{ text: 'Good morning' }, { text: 'Good night' }])
const film = exerciseItem('FILM', [])

/** The exercise is left after these answers, of which the k-th was submitted k times ten seconds after the start. */
function left(exercise: Work['exercise'], answers: unknown[], given: Partial<Work> = {}) {
  // The same rules serve enter() and recordOf, so a replaced set also shapes the visit. They stay
  // undefined if no type is found.
  const rules = given.rules ?? typeOf(exercise)?.rules
  const kept = answers.map((answer, position) => ({
    number: position + 1,
    answer,
    duration: (position + 1) * 10_000,
  }))
  // The overrides in given are spread last and so win over every default, even the visit.
  return recordOf({
    exercise: { ...exercise, assetId: 'asset' },
    taskID: 'task',
    visit: { ...enter(exercise, rules, playerOptions({}, {} as never)), currentattemptnum: answers.length, kept },
    rules,
    stars: [],
    isForTeacher: false,
    isLearner: true,
    isExam: false,
    isCourse: false,
    ...given,
  })
}

test('every attempt stands in the record with its answer, its time and its score', () => {
  // The first try has three of four gaps right, 0.75. The second has all four but scores only 0.67
  // as a later try, so genericScore keeps the higher 0.75. The space after "went" is gone in the
  // record, and the durations add up: 10_000 + 20_000 = 30_000.
  const answers = [[['went ', 'sat', 'caught', '']], [['went', 'sat', 'caught', 'kept']]]
  expect(left(fourGaps, answers)).toEqual({
    verb: 'attemptAssignment',
    context: { taskID: 'task', assetId: 'asset' },
    outcome: {
      attempts: 2,
      userAnswer: [
        { ans: [['went', 'sat', 'caught', '']], duration: 10_000, score: '0.75' },
        { ans: [['went', 'sat', 'caught', 'kept']], duration: 20_000, score: '0.67' },
      ],
      actualAnswer: [[['went'], ['sat'], ['caught'], ['kept']]],
      genericScore: 0.75,
      isEvaluated: 'auto',
      duration: 30_000,
      assetType: { group: 'practice', value: 'FIB' },
    },
  })
})

// With two right options and one found, three of the four options agree with the key, hence 0.75.
// The wrong choice at a single right option also agrees in two places, and still gets 0.00.
test.each([
  ['one right option: all or nothing', oneOfFour, [true, false, false, false], '1.00'],
  ['one right option, a wrong choice', oneOfFour, [false, true, false, false], '0.00'],
  ['two right options, one found', twoOfFour, [true, false, false, false], '0.75'],
  ['a key without entries', exerciseItem('FIB', []), [], '0.00'],
])('%s', (_name, exercise, answer, score) => {
  // The score of a try is text with two decimals, while genericScore is the number made from it.
  const outcome = { userAnswer: [{ score }], genericScore: Number(score) }
  expect(left(exercise, [answer])).toMatchObject({ outcome })
})

test.each([
  [
    'rated by the learner alone',
    false,
    { isEvaluated: 'complete', teacherEval: ['noevaluation'], comments: '', teacherRec: null },
  ],
  ['also for the teacher', true, { isEvaluated: 'pending' }],
])('recordings, %s', (_name, isForTeacher, evaluation) => {
  // Four and five stars become "good" and "perfect" and a genericScore of 0.9. The try itself
  // keeps score 0, as no key judges it. For a teacher the record stays pending and has none of the
  // fields that close an evaluation.
  const record = left(sentences, [['first', 'second']], { stars: [4, 5], isForTeacher })
  expect(record?.outcome).toEqual({
    attempts: 1,
    userAnswer: [{ ans: [['first'], ['second']], duration: 10_000, score: 0 }],
    actualAnswer: '',
    studentEvaluation: ['good', 'perfect'],
    genericScore: 0.9,
    duration: 10_000,
    assetType: { group: 'practice', value: 'REC' },
    ...evaluation,
  })
})

test('a game makes its own entries, key and score', () => {
  // The words stand in fetched, beside the content, and the key in the record is taken from them.
  const spelling = { ...exerciseItem('WS', []), fetched: [{ words: [{ word: 'GOAT' }, { word: 'SHEEP' }] }] }
  const ans = [
    { word: 'GOAT', score: 2 / 3 },
    { word: 'SHEEP', score: 1 },
  ]
  // The game's score is the mean of its words, (2/3 + 1) / 2, rounded to 0.83. It stands both at
  // the try and as genericScore.
  expect(left(spelling, [answerOf(ans)])?.outcome).toEqual({
    attempts: 1,
    userAnswer: [{ ans, duration: 10_000, score: 0.83 }],
    actualAnswer: ['GOAT', 'SHEEP'],
    genericScore: 0.83,
    isEvaluated: 'auto',
    duration: 10_000,
    assetType: { group: 'practice', value: 'WS' },
  })
})

test('nothing submitted or nothing seen, nothing written', () => {
  // The exercise was on screen but is no presentation, so having seen it does not count as work.
  expect(left(oneOfFour, [])).toBeUndefined()
  // Its pages have not come yet.
  expect(left(exerciseItem('GRP', []), [])).toBeUndefined()
})

// The records are made while this table is built, before any of its tests runs. Where a teacher
// always evaluates, the five stars change nothing and the score stays 0. In a course the list of
// scores is empty, so the try has score undefined. A trainer's try leaves only the time spent,
// without answers or task.
test.each([
  [
    'what cannot be submitted was seen, and waits for no teacher',
    left(sentences, [], { rules: { ...recording, ...nothingToSubmit }, isForTeacher: true }),
    {
      verb: 'attemptAssignment',
      outcome: { genericScore: 1, isEvaluated: 'auto', assetType: { group: 'presentation' } },
    },
  ],
  [
    'what cannot be played earns nothing',
    left(film, []),
    { verb: 'attemptAssignment', outcome: { genericScore: null } },
  ],
  [
    'what cannot be scored keeps its answers',
    left(oneOfFour, ['mine'], { rules: { ...nothingToSubmit, verdicts: () => JSON.parse('') } }),
    { outcome: { genericScore: null, userAnswer: [{ ans: 'mine' }] } },
  ],
  [
    'always for the teacher, whatever the task says',
    left(sentences, [['first']], { rules: { ...recording, isAlwaysForTeacher: true }, stars: [5] }),
    { outcome: { genericScore: 0, isEvaluated: 'pending' } },
  ],
  [
    'practised in a course, where nothing is scored',
    left(oneOfFour, [[true, false, false, false]], { isCourse: true }),
    { verb: 'courseView', outcome: { genericScore: 0, userAnswer: [{ score: undefined }] } },
  ],
  [
    'tried by a trainer',
    left(oneOfFour, [[true, false, false, false]], { isLearner: false }),
    { verb: 'courseView', context: { assetId: 'asset' }, outcome: { attempts: null, userAnswer: null } },
  ],
])('%s', (_name, record, expected) => {
  // Only the fields named in a row are compared, so each row lists just what sets its case apart.
  expect(record).toMatchObject(expected)
})
