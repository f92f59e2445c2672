import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { inTurn } from './in-turn'

const LENGTH = 32
const scryptAsync = promisify<string, Buffer, number, Buffer>(scrypt)

/** The same few threads read all files: whoever asks for one would wait until a whole school has signed in. */
const derive = (password: string, salt: Buffer) => inTurn('hashes', () => scryptAsync(password, salt, LENGTH))

/** For passwords, and for the answers that recover one. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return `${salt.toString('base64')}.${(await derive(password, salt)).toString('base64')}`
}

/** Takes as long without a stored password as with one, so that nobody learns which accounts have one. */
export async function isPassword(password: string, stored: string | null | undefined): Promise<boolean> {
  const [salt = '', hash = ''] = (stored ?? '').split('.')
  const expected = Buffer.alloc(LENGTH)
  Buffer.from(hash, 'base64').copy(expected)
  return timingSafeEqual(await derive(password, Buffer.from(salt, 'base64')), expected) && hash !== ''
}
