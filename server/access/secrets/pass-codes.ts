import { randomInt } from 'node:crypto'

/** Without i, l, o, 0 and 1, which are easily taken for another sign. */
export const PASSCODE_SIGNS = 'abcdefghjkmnpqrstuvwxyz23456789'

export const newPasscode = () =>
  Array.from({ length: 8 }, () => PASSCODE_SIGNS[randomInt(PASSCODE_SIGNS.length)]).join('')
