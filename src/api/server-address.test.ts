/*
 * Checks how the port list and the configured server combine with the page's origin; no list holds
 * more than one port, so the random draw has one outcome.
 */
import { expect, test } from 'vitest'
import { chooseServerAddress } from './server-address'

test.each([
  ['a port of the machine that the page came from', '', ['4433'], 'https://lab.school:4433'],
  ['a port of the server that the settings name', 'https://other.school', ['4433'], 'https://other.school:4433'],
  ['where the page came from, behind a proxy', '', [], 'https://lab.school:8443'],
  ['the server that the settings name, behind a proxy', 'https://other.school', [], 'https://other.school'],
])('a page calls %s', (_, SITE_SERVER_URL, PORTS_DATA, address) => {
  // Its own port 8443 gives way to a drawn one.
  const page = new URL('https://lab.school:8443/#/dashboard')
  expect(chooseServerAddress({ SITE_SERVER_URL, PORTS_DATA }, page)).toBe(address)
})
