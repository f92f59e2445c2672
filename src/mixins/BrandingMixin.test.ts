/*
 * Checks that isPaint accepts colours and gradients but refuses values that load a file, even with
 * escaped letters, or that add a second declaration.
 */
import { expect, test, vi } from 'vitest'
import { isPaint } from './BrandingMixin'

vi.mock('@/api/server-client', () => ({}))

test.each([
  ['#15749E', true],
  ['red', true],
  ['rgba(0,0,0,.4)', true],
  ['linear-gradient(180deg,#00426a 0,#2f266a 73%,#2f266a)', true],
  ['url(https://example.org/x.png)', false],
  ['\\75 rl(https://example.org/x.png)', false],
  ['image-set("https://example.org/x.png" 1x)', false],
  ['red; position: fixed', false],
])('"%s" paints: %s', (value, paints) => {
  expect(isPaint(value)).toBe(paints)
})
