/*
 * Checks which buttons the bar shows by turning each situation into one line of text. The helper
 * enters a visit with an exercise and its options, lays wrong answers over it, asks footerControls
 * and joins the names of what is shown. The table then compares that text with the expected one,
 * so a missing, extra or differently labelled button fails its row. The calls stand inside the
 * table and run while it is built: an exception in one of them stops the whole file, not just its
 * row.
 */
import { expect, test } from 'vitest'
import { nothingToSubmit } from '@/exercises/contract/contract'
import { exerciseItem } from '../../../tests/client/exercise-item'
import { typeOf } from '../session/type-of'
import { footerControls, type Situation } from './footer-controls'
import { playerOptions, type PlayerOptions } from '../session/player-options'
import { enter } from '../session/visit'

/**
 * No row asks for three tries itself: the "of 3" in the expected labels comes from what a visit is
 * entered with by default.
 */
const ownOptions = playerOptions({}, {} as never)
const choice = exerciseItem('MC', [{ answer: true }])
const presentation = exerciseItem('MC', [], { is_presentation: 'true' })
const recording = exerciseItem('REC', [{ text: 'Good morning' }])
/**
 * No type is found for this one, so rules and offers are undefined, and footerControls falls back
 * to an empty list of offers.
 */
const unknown = exerciseItem('NEWER', [])
const emptySides = exerciseItem('MATCH', { sideA: [{ text: 'cow' }], sideB: [] })

/** The names of the buttons after so many wrong answers, on the second of three exercises unless said otherwise. */
function buttons(
  exercise = choice,
  given: Partial<PlayerOptions> = {},
  wrongAnswers = 0,
  situation: Partial<Situation> = {},
) {
  const visit = enter(exercise, typeOf(exercise)?.rules, { ...ownOptions, ...given }, situation.pagefrom === 'Report')
  // The count is of tries already used, and the label adds one: after 1 wrong answer it reads
  // "Submit (2 of 3)". Whether the last check was right is a separate input, so a row for a right
  // answer sets isCorrect as well.
  if (wrongAnswers) Object.assign(visit, { currentattemptnum: wrongAnswers, result: 'wrong' })
  // The situation is spread last, so a row can replace any default, even the visit just made, as
  // the one with throwing rules does.
  const shown = footerControls({
    visit,
    offers: typeOf(exercise)?.rules.offers,
    pagefrom: undefined,
    isFirst: false,
    isLast: false,
    isCorrect: false,
    movesFreely: false,
    ...situation,
  })
  // The order here is the order in the expected texts, after Submit, which brings its own label.
  // Refresh is not listed, so a row says nothing about it.
  const names = { prev: 'Prev', showAnswer: 'Show Answer', next: 'Next', finish: 'Finish' } as const
  const others = Object.entries(names).filter(([control]) => shown[control as keyof typeof names])
  return [...(shown.submit ? [shown.submit] : []), ...others.map(([, name]) => name)].join(', ')
}

/**
 * The index counts from 0: of 3 slides, 0 allows only Prev, 2 only Next, and a single slide allows
 * both.
 */
const onSlide = (index: number, count: number) => ({ slide: { index, count } })
const throwing = { ...nothingToSubmit, canSubmit: () => JSON.parse('') }
const withKey = { showanswerfunctionality: true }

// Some pairs differ in one input only. After three wrong tries Prev is held back while a next
// exercise exists, but on the last one it appears beside Finish. One try as the number 1 gives a
// bare "Submit", while the text '1' fails the strict comparison and gives "Submit (1 of 1)". In
// the review, being first and last rules out Prev and Next, and the Report page rules out Finish.
test.each([
  ['first try', buttons(), 'Submit (1 of 3)'],
  ['second try', buttons(choice, {}, 1), 'Submit (2 of 3)'],
  ['all tries wrong', buttons(choice, {}, 3), 'Next'],
  ['after a right answer', buttons(choice, {}, 3, { isCorrect: true }), 'Prev, Next'],
  ['all tries wrong, the key may be seen', buttons(choice, withKey, 3), 'Show Answer'],
  ['all tries wrong on the last exercise', buttons(choice, {}, 3, { isLast: true }), 'Prev, Finish'],
  ['one try as a number', buttons(choice, { noofattempts: 1 }), 'Submit'],
  ['one try as text', buttons(choice, { noofattempts: '1' }), 'Submit (1 of 1)'],
  ['no tries', buttons(choice, { noofattempts: 0 }), 'Prev, Next'],
  ['no tries, the key may be seen', buttons(choice, { ...withKey, noofattempts: 0 }), 'Show Answer'],
  ['evaluated by people', buttons(recording, withKey), 'Submit'],
  ['... also where no tries are allowed', buttons(recording, { ...withKey, noofattempts: 0 }), 'Submit'],
  ['free to go on, but not to finish', buttons(recording, {}, 0, { offers: ['next'], isLast: true }), 'Submit, Prev'],
  ['no microphone for it', buttons(recording, {}, 0, { cannotRecord: true }), 'Submit, Prev, Next'],
  ['... on the last exercise', buttons(recording, {}, 0, { cannotRecord: true, isLast: true }), 'Submit, Prev, Finish'],
  ['no way back in an exam', buttons(exerciseItem('ILT', []), {}, 0, { isExam: true }), 'Next'],
  ['the first slide', buttons(presentation, {}, 0, onSlide(0, 3)), 'Prev'],
  ['the last slide', buttons(presentation, {}, 0, onSlide(2, 3)), 'Next'],
  ['the only slide', buttons(presentation, {}, 0, onSlide(0, 1)), 'Prev, Next'],
  ['a group where Prev is off', buttons(exerciseItem('GRP', []), { showpreviousbutton: false }), 'Next'],
  ['a group', buttons(exerciseItem('GRP', [])), 'Prev, Next'],
  ['rules that throw', buttons(choice, {}, 0, { visit: enter(choice, throwing, ownOptions) }), 'Prev, Next'],
  ['nothing to attempt', buttons(presentation), 'Prev, Next'],
  ['nothing that could be answered', buttons(exerciseItem('MC', [])), 'Prev, Next'],
  ['... for it holds a text', buttons(exerciseItem('BG', 'soon')), 'Prev, Next'],
  ['... for nothing stands on one side', buttons(emptySides), 'Prev, Next'],
  ['no player for it', buttons(unknown, withKey, 0, { isLast: true }), 'Prev, Finish'],
  [
    'a trainer',
    buttons(choice, { showpreviousbutton: false }, 0, { movesFreely: true }),
    'Submit (1 of 3), Prev, Next',
  ],
  ['a trainer on the first', buttons(choice, {}, 0, { movesFreely: true, isFirst: true }), 'Submit (1 of 3), Next'],
  ['an assignment has no way back', buttons(presentation, {}, 0, { pagefrom: 'assi-container' }), 'Next'],
  ['no way back by option', buttons(presentation, { showpreviousbutton: false }), 'Next'],
  ['a review', buttons(choice, { noofattempts: 0 }, 0, { pagefrom: 'Report', isLast: true, isFirst: true }), ''],
])('%s', (_name, shown, expected) => {
  expect(shown).toBe(expected)
})
