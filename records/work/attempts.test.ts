/*
 * Checks the list of what there is to do in an assignment, the choice of the newest attempt at
 * each item, and the percentage made from them. The exercise `dog` stands in two tasks, so
 * attempts must be told apart by task as well.
 */
import { expect, test } from 'vitest'
import { contextsOf, latestAttempts, percentOf, roundedPoints, tasksInOrder } from './attempts'

const animals = { uid: 'animals', data1: { exersices: ['cat', 'dog'] } }
const pets = { uid: 'pets', data1: { exersices: ['dog'] } }
/**
 * Even an empty `media` list is truthy, so this task yields one context, without an asset.
 */
const film = { uid: 'film', data1: { media: [] } }

let id = 0
const attempt = (taskID: string, assetId: string | undefined, minute: number, genericScore: number | null) => ({
  id: id++,
  createdAt: `2026-03-05T10:0${minute}:00.000Z`,
  context: { taskID, assetId },
  outcome: { genericScore },
})

test('an assignment counts every exercise of its tasks, in the order played, and a film once', () => {
  const tasks = tasksInOrder({ tasks: { tasks: ['pets', 'gone', 'film', 'animals'] } }, [animals, film, pets])
  expect(contextsOf(tasks)).toEqual([
    { taskID: 'pets', assetId: 'dog' },
    { taskID: 'film' },
    { taskID: 'animals', assetId: 'cat' },
    { taskID: 'animals', assetId: 'dog' },
  ])
})

test.each([
  ['nothing attempted', [], 0],
  ['two of four, one half right', [attempt('pets', 'dog', 1, 1), attempt('animals', 'cat', 1, 0.5)], 37.5],
  ['a better first try does not count', [attempt('pets', 'dog', 1, 1), attempt('pets', 'dog', 2, null)], 0],
  ['the newest may come first', [attempt('pets', 'dog', 2, 1), attempt('pets', 'dog', 1, 0)], 25],
  ['two in one moment: the later id', [attempt('pets', 'dog', 1, 0), attempt('pets', 'dog', 1, 1)], 25],
  ['an exercise that is no longer in the task', [attempt('pets', 'cat', 1, 1)], 0],
  ['a film seen', [attempt('film', undefined, 1, 1)], 25],
])('%s', (_name, attempts, percent) => {
  const latest = latestAttempts(contextsOf([pets, film, animals]), attempts)
  const points = latest.reduce((sum, one) => sum + (one?.outcome.genericScore ?? 0), 0)
  // The three tasks give four contexts, and those without an attempt stay in the divisor: 1 and
  // 0.5 make 1.5 of 4, or 37.5.
  expect(percentOf(points, latest.length)).toBe(percent)
})

test('an assignment without exercises has no score to divide', () => {
  expect(percentOf(0, 0)).toBe(0)
})

test('a sum is rounded as its parts are', () => {
  // The third sum comes out a hair below zero and would round to -0, which `toEqual` tells from 0;
  // the small amount added before rounding prevents that.
  expect([0.375, 0.375 + 0.67 + 1 + 1, 0.3 - 0.1 - 0.2].map(roundedPoints)).toEqual([0.38, 3.05, 0])
})
