/*
 * Asks a running server for the headers of each sound and picture that the word lists name, and
 * checks the content type. The paths come from the lists themselves, so that a word added there is
 * asked for too.
 */
import type { AddressInfo } from 'node:net'
import Koa from 'koa'
import { expect, onTestFinished, test } from 'vitest'
import { categoriesOf, WORD_LISTS } from '@records/word-lists/mti-data'
import { vocabularies } from '@records/word-lists/vocabulary-data'
import { filePlaces } from '../files/places'
import { serveFiles } from '../files/serve-files'

test('a school without the demo has every sound and picture that the word lists name', async () => {
  // Port 0 lets the system choose a free one, which `address()` tells below.
  const server = new Koa().use(serveFiles(filePlaces({ dataFolder: '/nowhere', demo: false }))).listen(0)
  onTestFinished(() => void server.close())
  const media = `http://localhost:${(server.address() as AddressInfo).port}/media`

  const senses = Object.values(vocabularies).flatMap(({ options }) => options.content.flatMap(({ parts }) => parts))
  const paths = [
    ...WORD_LISTS.flatMap((list) =>
      categoriesOf(list).flatMap(({ words }) => words.map((word) => `audio/${list}/${word}.ogg`)),
    ),
    ...senses.map(({ media }) => `image/Vocabulary/${media.image}`),
    ...senses.flatMap(({ media }) => (media.audio ? `audio/Vocabulary/${media.audio}` : [])),
  ]
  for (const path of paths) {
    const { headers } = await fetch(`${media}/${path}`, { method: 'HEAD' })
    // The path goes along as the message, since one test covers them all.
    expect(headers.get('content-type'), path).toBe(path.startsWith('audio') ? 'audio/ogg' : 'image/png')
  }
})
