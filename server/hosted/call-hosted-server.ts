import { BadGateway, Unavailable } from '@feathersjs/errors'
import { readSchoolFile } from '../school/school-file'
import type { Settings } from '../settings'
import { post } from './post'
import type { SchoolAnswer } from './school-call'

/** Followed by the school's id and the name of the call. */
export const SCHOOL_CALLS = '/schools/'

/**
 * Calls the hosted server as this school: `Answer` is the function that answers there. Whatever goes wrong is thrown as
 * a sentence for the person who waits.
 */
export async function askHostedServer<Answer extends SchoolAnswer>(
  settings: Settings,
  name: string,
  question: Parameters<Answer>[1],
): Promise<Awaited<ReturnType<Answer>>> {
  const address = addressOf(settings)
  const { customerInfo, siteKey } = await readSchoolFile(settings)
  if (!siteKey) throw new Unavailable("The school's file holds no siteKey for the hosted server.")
  const url = new URL(`${address}${SCHOOL_CALLS}${customerInfo.customer_uuid}/${name}`)
  const { status, type, body } = await post(url, siteKey, question).catch(unreachable)
  if (!type?.includes('json')) {
    if ([502, 503, 504].includes(Number(status))) unreachable(new Error(`a proxy answers for it with ${status}`))
    throw new BadGateway('No hosted server answers at the address of the setting HOSTED_SERVER_URL.')
  }
  const { answer, message } = JSON.parse(body)
  if (status !== 200) throw new BadGateway(message)
  return answer
}

/** A file that the hosted server gives to anybody, such as `media/audio/the-parrot.mp3`; undefined if it has none. */
export async function fetchHostedFile(settings: Settings, path: string, signal?: AbortSignal) {
  const address = `${addressOf(settings)}/${path.split('/').map(encodeURIComponent).join('/')}`
  const { status, body } = await fetch(address, { signal }).catch(unreachable)
  if (status === 200 && body) return piecesOf(body as unknown as AsyncIterable<Uint8Array>)
  await body?.cancel()
  return status === 404 ? undefined : unreachable(new Error(`${path}: status ${status}`))
}

async function* piecesOf(body: AsyncIterable<Uint8Array>) {
  try {
    yield* body
  } catch (error) {
    unreachable(error as Error)
  }
}

function addressOf({ hostedServerUrl }: Settings): string {
  if (!hostedServerUrl)
    throw new Unavailable('This server knows no hosted server: the setting HOSTED_SERVER_URL is empty.')
  return hostedServerUrl
}

function unreachable(error: Error): never {
  const { message, code } = (error.cause ?? error) as NodeJS.ErrnoException
  console.warn(`The hosted server cannot be reached: ${message}`)
  if (/SELF_SIGNED|UNABLE_TO_(GET|VERIFY)/.test(String(code))) {
    throw new Unavailable(
      "The hosted server's certificate is not known here. The setting NODE_EXTRA_CA_CERTS names its file.",
    )
  }
  throw new Unavailable('The hosted server cannot be reached.')
}
