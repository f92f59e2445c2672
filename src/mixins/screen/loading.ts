import { onScopeDispose, shallowReactive, watch, type WatchSource } from 'vue'
import { withLoader } from './loader'
import { notify, notifyFailure, notifyWhile, reasonOf } from './notices'

/** What a screen has asked the server for. `ScreenFrame` and `LoadFailure` show its failure, with another try. */
export interface Load<Answer = unknown> {
  /** Undefined before the first answer, and after a failure. */
  data: Answer | undefined
  failure: { whatDidNotHappen: string; reason?: string } | undefined
  isBusy: boolean
  /** Asks again; an answer that is still on its way will be dropped. Never fails. */
  reload(): Promise<void>
}

export interface LoadOptions<Answer> {
  /** Asks again whenever this changes. */
  watch?: WatchSource | WatchSource[]
  /** Asks only when told to. */
  lazy?: boolean
  /** Without the loader that covers the screen: for a tile, or what the screen can be used without. */
  quiet?: boolean
  /** Runs with the newest answer, unless the screen has been left. */
  done?: (answer: Answer) => unknown
}

/** The one way to load. */
export function useLoad<Answer>(
  ask: () => Promise<Answer>,
  whatDidNotHappen: string,
  options: LoadOptions<Answer> = {},
): Load<Answer> {
  const load = shallowReactive<Load<Answer>>({ data: undefined, failure: undefined, isBusy: false, reload })
  let abandon = () => {}
  let isLeft = false

  function reload(): Promise<void> {
    abandon()
    if (isLeft) return Promise.resolve()
    const settled = () =>
      new Promise<void>((end) => {
        let isWanted = true
        abandon = () => {
          isWanted = false
          end()
        }
        void settle(() => isWanted).finally(end)
      })
    return options.quiet ? settled() : withLoader(settled)
  }

  async function settle(isWanted: () => boolean) {
    load.isBusy = true
    try {
      const data = await ask()
      if (!isWanted()) return
      Object.assign(load, { data, failure: undefined, isBusy: false })
      await options.done?.(data)
    } catch (error) {
      if (!isWanted()) return
      console.error(whatDidNotHappen, error)
      Object.assign(load, { data: undefined, failure: { whatDidNotHappen, reason: reasonOf(error) }, isBusy: false })
    }
  }

  onScopeDispose(() => {
    isLeft = true
    abandon()
  })
  if (options.watch) watch([options.watch].flat(), reload)
  if (!options.lazy) void reload()
  return load
}

interface SaveOptions<Answer> {
  /** What follows on the screen, such as a notice or the next screen; not when the screen has been left meanwhile. */
  done?: (answer: Answer) => unknown
  /** Tells the failure in another way than by a notice. */
  failed?: (error: unknown, whatDidNotHappen: string) => unknown
  /**
   * Of work that may take minutes, such as a film on its way: what is told once it is done, where the screen has been left
   * meanwhile. The next screens can be used, and show how far it is.
   */
  doneBehind?: () => string
}

/**
 * The one way to do what a press asks for: save, delete, open. It runs under the loader, and a second press does nothing
 * meanwhile. A failure is told, and leaves the screen as it is for another try. Answers whether it was done.
 */
export function useSave<Given extends unknown[], Answer>(
  work: (...given: Given) => Promise<Answer>,
  whatDidNotHappen: string,
  { done, failed = notifyFailure, doneBehind }: SaveOptions<Answer> = {},
): (...given: Given) => Promise<boolean> {
  let isBusy = false
  let isLeft = false
  const letGo = new Promise<void>((end) =>
    onScopeDispose(() => {
      isLeft = true
      if (doneBehind) end()
    }),
  )

  return async (...given) => {
    if (isBusy) return false
    isBusy = true
    try {
      const doing = work(...given)
      await withLoader(() => Promise.race([doing, letGo]))
      if (isLeft && doneBehind) notifyWhile(doing)
      const answer = await doing
      if (!isLeft) await done?.(answer)
      else if (doneBehind) notify(doneBehind(), 'success', { timeout: 8000 })
      return true
    } catch (error) {
      void failed(error, whatDidNotHappen)
      return false
    } finally {
      isBusy = false
    }
  }
}
