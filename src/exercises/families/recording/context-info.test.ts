/*
 * Checks which entries of the passage's lists a phrase is given, and what is logged of its
 * uploads.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { contextInfo, passagesOf } from './context-info'

/**
 * The markers run against the reading order: the first phrase carries 1, so marker and place lead
 * to different entries.
 */
const item = exerciseItem('CI', [
  {
    text: '<span id="btn_0_1">put off</span><span id="btn_0_0">turned up</span>',
    words_audio: ['sound 0', 'sound 1'],
    words_meaning: ['meaning 0', 'meaning 1'],
  },
])

test.each([
  ['marker', 'meaning 1'],
  ['place', 'meaning 0'],
] as const)('listed by %s, a phrase that was marked later has its own sound and %s', (listedBy, meaning) => {
  expect(passagesOf(item, listedBy)[0]?.pieces[0]).toMatchObject({ position: 0, sound: 'sound 1', meaning: [meaning] })
})

// A single upload is enough to log the whole list, blanks included, so that each upload keeps the
// place of its phrase.
test.each([
  ['without a recording', ['', ''], []],
  ['with one', ['', 'upload-1'], [[''], ['upload-1']]],
])('%s the record keeps %j as %j', (_name, uploads, logged) => {
  expect(contextInfo.logged?.(item, uploads, [uploads])).toEqual(logged)
})
