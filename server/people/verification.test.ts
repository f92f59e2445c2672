/*
 * Follows verification codes from the request to the proven contact, with a real mail server and
 * an HTTP gateway running locally. Both put what they receive into one list, from which the tests
 * read the latest code. Whether a contact counts as proven is seen from outside: the profile
 * claims that everything is verified, and the answer shows which claims the server has kept. The
 * tests sign in as different learners, because tries and limits stay on the shared server.
 */
import { once } from 'node:events'
import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { sql } from '../database/sql'
import { codeSender } from './send-code'

/**
 * Mail and text messages land here in order of arrival, so the last entry belongs to the code
 * asked for most recently.
 */
const received: { to?: string | null; message: string }[] = []
const mailServer = new SMTPServer({
  disabledCommands: ['AUTH', 'STARTTLS'],
  async onData(stream, { envelope }, done) {
    received.push({ to: envelope.rcptTo[0]?.address, message: await text(stream) })
    done()
  },
})
const gateway = createServer((request, response) => {
  const sent = new URL(request.url ?? '', 'http://gateway').searchParams
  received.push({ to: sent.get('to'), message: sent.get('text') ?? '' })
  // One number is refused with a 500, to play a gateway that fails. It is the "refused" phone
  // below, with its country code in front.
  response.writeHead(sent.get('to') === '+911111111111' ? 500 : 200).end()
})

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  // Port 0 lets the system choose free ports. Both have to listen before the test server starts,
  // since its settings name those ports.
  const listeners = [mailServer.listen(0, '127.0.0.1'), gateway.listen(0, '127.0.0.1')]
  await Promise.all(listeners.map((listener) => once(listener, 'listening')))
  const [mail, sms] = listeners.map((listener) => (listener.address() as AddressInfo).port)
  server = await startTestServer({
    smtpUrl: `smtp://127.0.0.1:${mail}`,
    smsGatewayUrl: `http://127.0.0.1:${sms}/send?to={to}&text={text}`,
  })
})
afterAll(async () => {
  await server.close()
  mailServer.close()
  gateway.close()
})

const email = (uuid: string, email_address: string) => ({ uuid, type: 'self', context: '', email_address })
const phone = (uuid: string, phone_number: string) => ({
  uuid,
  type: 'Self',
  context: '',
  country: 'IN',
  country_code: '+91',
  phone_number,
})

/** Somebody with two e-mail addresses and two phones. */
async function person(name: string) {
  const { service, session } = await server.signIn(`${name}@green`)
  const contacts = {
    email: [email('home', 'diya@home.example'), email('school', 'diya@school.example')],
    phone: [phone('mobile', '9876543210'), phone('refused', '1111111111')],
  }
  /** Claims that all are verified, and answers those that are. */
  async function claimAll() {
    // Built anew at each call, so a test that changes a contact afterwards claims with the changed
    // row.
    const cdetails = {
      email: contacts.email.map((row) => ({ ...row, email_verified: true })),
      phone: contacts.phone.map((row) => ({ ...row, phone_verified: true })),
    }
    const query = { user_uid: session.user.uid }
    const [profile] = await service('user-profile').patch(null, { contact_details: { cdetails } }, { query })
    const stored = profile.contact_details.cdetails
    return [...stored.email, ...stored.phone]
      .filter((row) => row.email_verified || row.phone_verified)
      .map(({ uuid }) => uuid)
  }
  // Without a code no claim is kept, which also gives the tests a known start.
  expect(await claimAll()).toEqual([])

  const prefix_code = { required: true, code: 'KPQ' }
  return {
    contacts,
    claimAll,
    // The expiry lies far in the future on purpose: the server has to set its own.
    ask: (contact_type: string, referance_uuid: string) =>
      service('verification').create({ data: { contact_type, referance_uuid, prefix_code, expiry: 9e15 } }),
    enter: async (referance_uuid: string, otp?: string) =>
      (await service('verification').find({ query: { data: { otp, referance_uuid, prefix_code } } })).total,
  }
}

/**
 * Takes the digits after the prefix, as in "KPQ-123456". The message may be a whole mail with
 * headers, so it is searched, not compared.
 */
const lastCode = () => /KPQ-(\d+)/.exec(received.at(-1)?.message ?? '')?.[1]

test.each([
  ['learner1', 'email', 'school', 'diya@school.example'],
  ['learner2', 'phone', 'mobile', '+919876543210'],
])('the code that %s gets by %s proves that one contact', async (name, type, uuid, to) => {
  const { ask, enter, claimAll } = await person(name)
  const record = await ask(type, uuid)
  expect(received.at(-1)?.to).toBe(to)
  // The answer to the request must not give the code away, or nobody would need to own the
  // contact.
  expect(JSON.stringify(record)).not.toContain(`"${lastCode()}"`)
  // Ten minutes in milliseconds, whatever expiry the client has asked for.
  expect(record.data.expiry).toBeLessThanOrEqual(Date.now() + 600_000)

  // In turn: a code that was sent but not entered proves nothing, it does not fit another contact
  // of the same person, and it does not work for somebody else whose contact has the same uuid.
  expect(await claimAll()).toEqual([])
  expect(await enter('home', lastCode())).toBe(0)
  expect(await (await person('learner12')).enter(uuid, lastCode())).toBe(0)
  expect(await enter(uuid, lastCode())).toBe(1)
  expect(await claimAll()).toEqual([uuid])
})

test('a code proves the address that it was sent to, not the one that the row has later', async () => {
  const { ask, enter, claimAll, contacts } = await person('learner3')
  await ask('email', 'home')
  await enter('home', lastCode())
  // The row keeps its uuid and gets a new address after the code was entered, so a proof that went
  // by the uuid alone would wrongly cover it.
  contacts.email[0] = email('home', 'principal@school.example')
  expect(await claimAll()).toEqual([])
})

test('a code ends after five wrong tries or ten minutes, and a contact gets five an hour', async () => {
  const { ask, enter } = await person('learner4')
  await ask('email', 'home')
  // Sent at once, so that the count has to hold for parallel tries too. Codes have six digits, so
  // none of these guesses can be right by chance.
  await Promise.all(['1', '2', '3', '4', '5'].map((guess) => enter('home', guess)))
  expect(await enter('home', lastCode())).toBe(0)

  const { id } = await ask('email', 'home')
  // Moves the expiry to 1970, so the right code fails for its age and not for its tries, which are
  // fresh with the new code.
  await server.database.rows(sql`UPDATE verification SET data = jsonb_set(data, '{expiry}', '1') WHERE id = ${id}`)
  expect(await enter('home', lastCode())).toBe(0)

  // Two codes were asked for above, so three of these four reach the limit of five and one is
  // refused.
  const more = await Promise.allSettled([1, 2, 3, 4].map(() => ask('email', 'home')))
  expect(more.filter(({ status }) => status === 'rejected')).toMatchObject([{ reason: { code: 429 } }])
})

test('a code that cannot be sent is not said to be', async () => {
  const { ask } = await person('learner5')
  await expect(ask('phone', 'refused')).rejects.toMatchObject({ code: 502 })

  const withoutMail = { ...server, settings: { ...server.settings, smtpUrl: '' } }
  // The error comes from choosing the sender, before there is any code to deliver.
  expect(() => codeSender(withoutMail, { site_uuid: 'a real school', contact_type: 'email' })).toThrow(/sends no/)
  const { site_uuid } = (await server.signIn('learner5@green')).session.user
  // The site of the demo people counts as a trial school, so without mail its code goes to the
  // file.
  await codeSender(withoutMail, { site_uuid, contact_type: 'email' }).send('diya@home.example', 'KPQ-123456')
  expect(await readFile(join(withoutMail.settings.dataFolder, 'codes.txt'), 'utf8')).toContain('KPQ-123456')
})
