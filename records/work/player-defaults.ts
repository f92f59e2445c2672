import type { PlayerDefaults } from './assignment'

/** What a new assignment starts with. */
export const PRACTICE_OPTIONS: Omit<PlayerDefaults, 'noofattempts'> = {
  showgotofunctionality: false,
  showattemptpopup: true,
  showpreviousbutton: false,
  showanswerfunctionality: true,
  showresetfunctionality: true,
  shufflefunctionality: true,
}

/** What every exam is stored with. */
export const EXAM_DEFAULTS: PlayerDefaults = {
  ...PRACTICE_OPTIONS,
  noofattempts: 1,
  showanswerfunctionality: false,
  showresetfunctionality: false,
  shufflefunctionality: false,
}
