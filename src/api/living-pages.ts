import { uid } from 'quasar'

/** Milliseconds in which a busy page answers. */
const PATIENCE = 1_000

/** Tells this page from the other tabs of the browser, and from itself before it was loaded anew. */
export const thisPage = uid()

const pages = new BroadcastChannel('pages')
/** When each was last heard: it may be asked again before the first question is over. */
const heardAt = new Map<string, number>()
pages.onmessage = ({ data: page }: MessageEvent<string | null>) => {
  if (page) heardAt.set(page, performance.now())
  else pages.postMessage(thisPage)
}

/** Those of these pages that are open no longer. */
export async function findGone(asked: string[]): Promise<string[]> {
  const others = asked.filter((page) => page !== thisPage)
  if (!others.length) return []
  const askedAt = performance.now()
  pages.postMessage(null)
  await new Promise((resolve) => setTimeout(resolve, PATIENCE))
  return others.filter((page) => (heardAt.get(page) ?? -1) < askedAt)
}
