/*
 * Checks which options win when several sources set the same one. Each case passes its parameters,
 * together with the same course defaults, through `playerOptions` and compares only the options it
 * names, so a case says nothing about the rest.
 */
import { expect, test } from 'vitest'
import { playerOptions, type PlayerParameters } from './player-options'

/**
 * The attempts are text here, and the course case expects the number 2. Its `showattemptpopup` is
 * false, yet that case expects true, because the player sets it after the course's own options.
 */
const course = {
  attempts: '2' as unknown as number,
  showgotofunctionality: true,
  showattemptpopup: false,
  showpreviousbutton: true,
  showanswerfunctionality: true,
  showresetfunctionality: false,
  shufflefunctionality: false,
}

/**
 * Switches mix text and booleans, as stored options may.
 */
const stored = {
  defaults: {
    noofattempts: '1',
    showgotofunctionality: 'true',
    showattemptpopup: true,
    showpreviousbutton: 'false',
    showanswerfunctionality: false,
    showresetfunctionality: true,
    shufflefunctionality: 'true',
  },
} as unknown as PlayerParameters['defaults']

/**
 * What `stored` becomes: "true" turns Go To on but does not shuffle, and the attempts stay the
 * text "1".
 */
const ofAssignment = {
  noofattempts: '1',
  showgotofunctionality: true,
  showpreviousbutton: false,
  showanswerfunctionality: false,
  shufflefunctionality: false,
}

// Later sources win: a review ends with 0 attempts although `stored` says "1".
test.each<[string, Omit<PlayerParameters, 'ExList'>, object]>([
  ['opened by nobody in particular', {}, { noofattempts: 3, showanswerfunctionality: false, showpreviousbutton: true }],
  ['a course', { pagefrom: 'course' }, { noofattempts: 2, showattemptpopup: true, showresetfunctionality: false }],
  [
    'an assignment without options of its own',
    { pagefrom: 'assi-container', defaults: '' },
    { noofattempts: 3, showanswerfunctionality: true, showpreviousbutton: false },
  ],
  [
    'an exam',
    { pagefrom: 'assi-container', isExam: true },
    { noofattempts: 1, showgotofunctionality: false, showanswerfunctionality: false, shufflefunctionality: true },
  ],
  ["an exam with the assignment's options", { pagefrom: 'lDashboard', isExam: true, defaults: stored }, ofAssignment],
  [
    'the assignment list has no Go To, whatever the options say',
    { pagefrom: 'assi-container', defaults: stored },
    { showgotofunctionality: false },
  ],
  ['a review', { pagefrom: 'Report', defaults: stored }, { noofattempts: 0, showgotofunctionality: false }],
])('%s', (_name, parameters, expected) => {
  expect(playerOptions(parameters, course)).toMatchObject(expected)
})
