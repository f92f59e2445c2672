/*
 * Checks two ways of writing to people: a composer that admits that nothing was sent, and a push
 * message that must arrive at a service. A small HTTP server plays that service; its address
 * reaches the school's server through the settings, and the bodies it receives gather in
 * `messages`, where the second test reads the newest.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { expect, test as inSchool } from '../school'
import { field, press, sees } from '../steps/screen'

const messages: string[] = []

const test = inSchool.extend({
  serverSettings: [
    // oxlint-disable-next-line no-empty-pattern -- how a fixture says that it needs no other
    async ({}, use) => {
      // Port 0 lets the system choose a free port, so workers side by side do not collide.
      const pushService = createServer(async (request, response) => {
        messages.push(await text(request))
        response.end('{}')
      }).listen(0, '127.0.0.1')
      // The port is known only once the server listens; asked earlier, `address()` gives null.
      await once(pushService, 'listening')
      const { port } = pushService.address() as AddressInfo
      await use({ PUSH_SEND_URL: `http://127.0.0.1:${port}`, PUSH_SERVER_KEY: 'key', PUSH_TARGET_TOKEN: 'phone' })
      pushService.close()
    },
    { scope: 'worker' },
  ],
})

test('the composer lists the learners of the ticked class, and does not pretend to have sent anything', async ({
  page,
  signIn,
}) => {
  await signIn('incharge')
  await page.goto('/#/messages')
  const message = page.getByRole('textbox', { name: 'Message' })
  await message.fill('Bring your notebooks.')
  await page.getByRole('checkbox', { name: 'B', exact: true }).last().check()
  await field(page, 'Vihaan Bose').check()
  await press(page, 'Send')
  await sees(page, 'Nothing was sent.')
  await press(page, 'OK')
  // As nothing went out, the text has to survive the dialog.
  await expect(message).toHaveValue('Bring your notebooks.')
})

test('a push message reaches the push service with its own data', async ({ page, signIn }) => {
  await signIn('incharge')
  await page.goto('/#/send-notification')
  await field(page, 'Message text').fill('School begins at nine.')
  await field(page, 'key').fill('room')
  await field(page, 'value').fill('12')
  await press(page, 'Send')
  await sees(page, 'The message was sent.')
  // With no message received, the empty string makes `JSON.parse` throw, so the test cannot pass
  // by accident. Further fields in the body are allowed.
  expect(JSON.parse(messages.at(-1) ?? '')).toMatchObject({
    to: 'phone',
    notification: { body: 'School begins at nine.' },
    data: { room: '12' },
  })
})
