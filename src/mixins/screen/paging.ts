import { computed, reactive, ref, watch } from 'vue'
import type { Page } from '@/api/services'
import { storage, type StorageKey } from '@/store/storage'
import { type LoadOptions, useLoad } from './loading'

/** What the pager of a `ScreenFrame` needs. */
export interface Pages {
  /** From 1. */
  page: number
  readonly count: number
}

interface PagingOptions {
  size?: number
  /** The list opens on the page that it was left on. Its Close removes the key. */
  storedAs?: StorageKey
}

function usePageNumber(storedAs?: StorageKey) {
  const page = ref(Math.max(1, Number(storedAs && storage.get(storedAs)) || 1))
  if (storedAs) watch(page, (number) => storage.set(storedAs, number), { immediate: true, flush: 'sync' })
  return page
}

/** Pages of a list that the screen holds whole. A page past the end shows the last one. */
export function usePages<Row>(all: () => Row[] | undefined, { size = 10, storedAs }: PagingOptions = {}) {
  const asked = usePageNumber(storedAs)
  const count = computed(() => Math.ceil((all()?.length ?? 0) / size))
  const page = computed({
    get: () => Math.max(1, Math.min(asked.value, count.value)),
    set: (number) => (asked.value = number),
  })
  const rows = computed(() => all()?.slice((page.value - 1) * size, page.value * size))
  return reactive({ page, count, rows })
}

/** Pages that the server answers one at a time. A page past the end loads the last one. */
export function useServerPages<Answer extends Page<unknown>>(
  ask: (page: { $skip: number; $limit: number }) => Promise<Answer>,
  whatDidNotHappen: string,
  { size = 10, storedAs, ...options }: PagingOptions & Omit<LoadOptions<Answer>, 'done'> = {},
) {
  const asked = usePageNumber(storedAs)
  const askFor = async (page: number) => ({ page, answer: await ask({ $skip: (page - 1) * size, $limit: size }) })

  const load = useLoad(
    async () => {
      const first = await askFor(asked.value)
      const last = Math.max(1, Math.ceil(first.answer.total / size))
      return first.page > last ? askFor(last) : first
    },
    whatDidNotHappen,
    { ...options, done: ({ page }) => (asked.value = page) },
  )

  const page = computed({
    get: () => asked.value,
    set(number) {
      asked.value = number
      void load.reload()
    },
  })
  return reactive({
    page,
    count: computed(() => Math.ceil((load.data?.answer.total ?? 0) / size)),
    rows: computed<Answer['data'] | undefined>(() => load.data?.answer.data),
    data: computed(() => load.data?.answer),
    failure: computed(() => load.failure),
    isBusy: computed(() => load.isBusy),
    reload: load.reload,
  })
}
