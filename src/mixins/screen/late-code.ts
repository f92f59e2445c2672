import { computed, ref } from 'vue'
import { within } from '@/api/within'
import { storage } from '@/store/storage'

/** Milliseconds before each further try: a poor line is away for ten seconds. */
const PAUSES = [500, 2_000, 3_000, 5_000]
const PATIENCE = 5_000

export class MissingCode extends Error {
  readonly code = 410
  /** When the page is outdated, the server has gone on to another version, and no longer has what this one asks for. */
  constructor(readonly isPageOutdated: boolean) {
    super(
      isPageOutdated
        ? 'The program has been updated. Please load this page anew.'
        : 'Please check your internet connection.',
    )
  }
}

const underWay = ref(0)
export const isCodeComing = computed(() => underWay.value > 0)

/** The one way to fetch code that is not part of the first load. */
export async function lateCode<Code>(load: () => Promise<Code>, pauses = PAUSES): Promise<Code> {
  underWay.value++
  try {
    return await load()
  } catch (error) {
    console.warn('Code does not come', error)
    const isPageOutdated = await isOutdated()
    const [pause, ...others] = pauses
    if (isPageOutdated || pause === undefined) throw new MissingCode(isPageOutdated)
    await new Promise((end) => setTimeout(end, pause))
    return await lateCode(load, others)
  } finally {
    underWay.value--
  }
}

/** Nobody is sent out of a running exam. */
async function isOutdated(): Promise<boolean> {
  const program = document.querySelector('script[type=module][src]')?.getAttribute('src')
  if (!program || storage.get('eexam') === 'true') return false
  try {
    const page = await within(PATIENCE, fetch(location.pathname, { cache: 'no-cache' }))
    return page.ok && !(await page.text()).includes(program)
  } catch (error) {
    console.warn('The server does not answer', error)
    return false
  }
}
