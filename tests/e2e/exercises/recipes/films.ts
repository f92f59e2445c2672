/*
 * Plays films and sounds through their controls and checks the state of the media element itself.
 * Each recipe is played alone, without a wrong try, and expects a score of 1.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/**
 * Whole seconds, so that a stop at 3.2 counts as second 3.
 */
const stateOf = ({ main }: Hands) =>
  main.locator('video').evaluate(({ paused, currentTime, volume }: HTMLVideoElement) => ({
    paused,
    second: Math.floor(currentTime),
    volume,
  }))

/**
 * Asks every 100 milliseconds until the state fits, and compares only the fields that are given.
 */
const expectFilm = (hands: Hands, state: Partial<Awaited<ReturnType<typeof stateOf>>>) =>
  expect.poll(() => stateOf(hands), { intervals: [100] }).toMatchObject(state)

async function stopAtCues(hands: Hands) {
  await hands.press('Play the video')
  // Nothing here presses pause: the film has to stop by itself at the cue.
  await expectFilm(hands, { paused: true, second: 3 })
  await hands.press('Next Cue', 'Next Cue', 'Play')
  await expectFilm(hands, { paused: true, second: 12 })
  await hands.press('Volume', 'Mute')
  await expectFilm(hands, { volume: 0 })
  await hands.page.keyboard.press('Escape')
  await hands.press('Stop', 'Volume', 'Unmute')
  await hands.page.keyboard.press('Escape')
  await expectFilm(hands, { second: 0, volume: 0.9 })
}

async function slideAfterStop(hands: Hands) {
  await hands.press('Play the sound', 'Stop')
  // A press lands on the middle of the slider, so the position must move away from 0 even after
  // Stop.
  await hands.touch(hands.main.getByRole('slider', { name: 'Position' }))
  await expect.poll(async () => (await stateOf(hands)).second).toBeGreaterThan(0)
}

async function chooseBranch(hands: Hands) {
  await hands.press('Next Cue', 'Play the video')
  await expect(hands.main.getByRole('button', { name: 'apple' })).toBeVisible()
  await hands.press('banana')
  await expect(hands.main.locator('video')).toBeVisible()
  await expectFilm(hands, { paused: false })
  // The chosen branch must go on from second 12 or later, not from the start.
  expect((await stateOf(hands)).second).toBeGreaterThanOrEqual(12)
}

export const recipes: Recipes = {
  'Watch and say: a sunflower grows': { alone: stopAtCues, score: 1 },
  'A rhyme for a rainy day': { alone: slideAfterStop, score: 1 },
  'What does Meera buy?': { alone: chooseBranch, score: 1 },
}
