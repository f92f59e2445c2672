/*
 * Checks attribute by attribute what keptAttribute lets through, where an empty text means that
 * the value was dropped.
 */
import { expect, test, vi } from 'vitest'
import { keptAttribute } from './clean-markup'

// A fixed base address makes the expected picture path known.
vi.mock('@/api/server-client', () => ({ app: {}, mediaBaseUrl: () => '/media' }))

test.each([
  ['style', 'color: red', 'color: red'],
  ['style', 'background: URL(//spy.example)', ''],
  ['style', 'position: fixed; inset: 0', ''],
  ['class', 'clr-red m-x-5', 'clr-red m-x-5'],
  ['class', 'fullscreen bg-white', ''],
  ['src', 'tree.png', '/media/image/tree.png'],
  ['src', 'https://spy.example/tree.png', ''],
])('an authored %s "%s" becomes "%s"', (name, value, kept) => {
  expect(keptAttribute(name, value)).toBe(kept)
})
