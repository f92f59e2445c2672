/*
 * Picks a way to deliver a verification code and hands back a sender with the status to record for
 * it. Mail goes through SMTP and text messages through an HTTP gateway; a trial school without
 * either gets its codes in a file. The choice is made before anything is sent, so a caller can
 * fail early.
 */
import { appendFile } from 'node:fs/promises'
import { join } from 'node:path'
import { BadGateway, BadRequest, NotImplemented } from '@feathersjs/errors'
import type { ContactVerification } from '@records/people/contact-verification'
import { isEmailAddress } from '@records/people/email-address'
import type { SiteServer } from '../access/site-server'
import type { Settings } from '../settings'

/**
 * In milliseconds. For mail it limits single phases of the connection, for a text message the
 * whole request.
 */
const PATIENCE = 15_000

type Way = Pick<ContactVerification['data'], 'site_uuid' | 'contact_type'>

interface CodeSender {
  /** What it does with a code. */
  status: 'sent' | 'filed'
  send(to: string, text: string): Promise<void>
}

/** How codes reach this kind of contact. A real school without a way is told so. */
export function codeSender(
  { settings, trialSchools }: Pick<SiteServer, 'settings' | 'trialSchools'>,
  { site_uuid, contact_type }: Way,
): CodeSender {
  // The configured ways come first, so a trial school also sends real messages where one is set
  // up.
  if (contact_type === 'email' && settings.smtpUrl) return sender((to, text) => sendMail(settings, to, text))
  if (contact_type === 'phone' && settings.smsGatewayUrl) return sender((to, text) => sendSms(settings, to, text))
  if (!trialSchools.includes(site_uuid)) {
    throw new NotImplemented(`This server sends no ${contact_type === 'email' ? 'e-mails' : 'text messages'}`)
  }
  const file = join(settings.dataFolder, 'codes.txt')
  return { status: 'filed', send: (to, text) => appendFile(file, `${to}: ${text}\n`, { mode: 0o600 }) }
}

const sender = (deliver: CodeSender['send']): CodeSender => ({
  status: 'sent',
  async send(to, text) {
    try {
      await deliver(to, text)
    } catch (error) {
      // A malformed address is the user's to correct, so that message passes through; other
      // failures become a 502.
      if (error instanceof BadRequest) throw error
      // Not the whole error: it may hold the gateway's address with its key and the code.
      const { name, code, cause } = error as Error & { code?: unknown; cause?: { code?: unknown } }
      console.error('A code was not sent:', cause?.code ?? code ?? name)
      throw new BadGateway('The code could not be sent')
    }
  },
})

async function sendMail({ smtpUrl, mailFrom }: Settings, address: string, text: string) {
  if (!isEmailAddress(address)) throw new BadRequest('This is no e-mail address')
  const { createTransport } = await import('nodemailer')
  const patience = { connectionTimeout: PATIENCE, greetingTimeout: PATIENCE, socketTimeout: PATIENCE }
  // The address goes in as an object, so that nodemailer does not parse it as a list of
  // recipients.
  await createTransport({ url: smtpUrl, ...patience }).sendMail({
    from: mailFrom,
    to: { name: '', address },
    subject: 'Verify your e-mail address',
    text,
  })
}

async function sendSms({ smsGatewayUrl }: Settings, number: string, text: string) {
  // Encoding turns "+91" into "%2B91"; a bare plus in a query would be read as a space.
  const url = smsGatewayUrl.replace('{to}', encodeURIComponent(number)).replace('{text}', encodeURIComponent(text))
  const answer = await fetch(url, { signal: AbortSignal.timeout(PATIENCE) })
  await answer.body?.cancel()
  // The HTTP status becomes the error's code, which is what the log line above prints, such as
  // 500.
  if (!answer.ok) throw Object.assign(new Error('The gateway refused'), { code: answer.status })
}
