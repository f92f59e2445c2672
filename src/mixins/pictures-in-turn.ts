import { reactive, watch } from 'vue'
import { isAnythingAwaited, whenNobodyWaits } from './screen/when-nobody-waits'

/** Addresses of pictures that the browser has by now. */
const here = reactive(new Set<string>())
let turn = Promise.resolve()

export const isHere = (address: string) => here.has(address)

/**
 * Brings a picture that nobody has asked for into the browser: after all that somebody waits for, and one at a time. On a
 * poor line a photo takes a minute, and would take half of the line from the next screen.
 */
export function bringPicture(address: string, unwanted: AbortSignal): void {
  turn = turn
    .then(() => bring(address, unwanted))
    .catch((error) => console.warn('A picture comes when it is next in sight', error))
}

async function bring(address: string, unwanted: AbortSignal): Promise<void> {
  while (!unwanted.aborted && !isHere(address)) {
    await whenNobodyWaits()
    // At a press it gives way. The browser keeps what has come, and asks for the rest later.
    const giveWay = new AbortController()
    const stop = watch(isAnythingAwaited, () => giveWay.abort(), { flush: 'sync' })
    unwanted.addEventListener('abort', () => giveWay.abort())
    try {
      await (await fetch(address, { signal: giveWay.signal })).blob()
      here.add(address)
    } catch (error) {
      if (!giveWay.signal.aborted) throw error
    } finally {
      stop()
    }
  }
}
