/*
 * Checks which address a media file's name leads to, and which names are refused with an empty
 * one. The two mocked bases differ, so each result shows whether a name was treated as an upload.
 */
import { expect, test, vi } from 'vitest'
import { mediaAddress } from './media-address'

vi.mock('@/api/server-client', () => ({ app: { MEDIA_URL: '/site' }, mediaBaseUrl: () => '/base' }))

// In the fifth row the first ".." removes "audio", the second "userUploadedData", and the third
// finds nothing left to remove.
test.each([
  ['the parrot.mp3', '/base/audio/the%20parrot.mp3'],
  ['./../userUploadedData/V1StGXR8_Z5jdHi6B-myT', '/site/userUploadedData/V1StGXR8_Z5jdHi6B-myT'],
  ['unit 1/cap?.mp3', '/base/audio/unit%201/cap%3F.mp3'],
  ['../video/song.mp3', '/base/video/song.mp3'],
  ['./../userUploadedData/../../identity.json', ''],
  ['%2e%2e/%2e%2e/identity.json', '/base/audio/%252e%252e/%252e%252e/identity.json'],
  ['..\\parrot.svg', ''],
  ['//spy.example/a.mp3', ''],
  ['', ''],
])('"%s" leads to "%s"', (file, address) => {
  expect(mediaAddress('audio', file)).toBe(address)
})
