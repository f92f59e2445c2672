import type { PiniaPlugin, StateTree } from 'pinia'

declare module 'pinia' {
  export interface DefineStoreOptionsBase<S extends StateTree, Store> {
    /** The fields that a reload of the page must find again. */
    kept?: (keyof S & string)[]
  }
}

/** Saves the `kept` fields of each store in the browser and puts them back when the application starts again. */
export const keepFields: PiniaPlugin = ({ store, options }) => {
  const { kept } = options
  if (!kept) return
  const key = `store-${store.$id}`

  try {
    store.$patch(JSON.parse(localStorage.getItem(key) ?? '{}'))
  } catch (error) {
    console.warn(`What was kept of the ${store.$id} cannot be read`, error)
  }

  let saved = ''
  store.$subscribe(
    (_change, state) => {
      const text = JSON.stringify(Object.fromEntries(kept.map((field) => [field, state[field]])))
      if (text === saved) return
      try {
        localStorage.setItem(key, text)
        saved = text
      } catch (error) {
        // A full storage costs the next reload its memory, never the work on screen.
        console.warn(`The ${store.$id} cannot be kept for a reload`, error)
      }
    },
    { detached: true, flush: 'sync' },
  )
}
