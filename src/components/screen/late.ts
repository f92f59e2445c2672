import { defineAsyncComponent, h, shallowReactive, type Component } from 'vue'
import { lateCode } from '@/mixins/screen/late-code'
import type { Load } from '@/mixins/screen/loading'
import { reasonOf } from '@/mixins/screen/notices'
import LoadFailure from './LoadFailure.vue'

/** Components that have not come yet. */
const awaited = new WeakMap<Component, () => Promise<unknown>>()

/** A component whose code comes when it is first shown. Where it does not come, its place says so and offers another try. */
export function late(load: () => Promise<{ default: Component }>): Component {
  const attempt = shallowReactive<Load>({ data: undefined, failure: undefined, isBusy: false, reload: async () => {} })
  const component = defineAsyncComponent({
    loader: () => lateCode(load),
    delay: 0,
    loadingComponent: () => h(LoadFailure, { load: attempt }),
    onError(error, retry) {
      const whatDidNotHappen = 'Could not load this part of the page'
      console.error(whatDidNotHappen, error)
      const reload = async () => {
        attempt.isBusy = true
        retry()
      }
      Object.assign(attempt, { failure: { whatDidNotHappen, reason: reasonOf(error) }, isBusy: false, reload })
    },
  })
  awaited.set(component, load)
  return component
}

export const hasCome = (component: Component): boolean => !awaited.has(component)

/** Brings the code of late components before they are shown; fails when one is not to be had. */
export async function fetchCode(components: Component[]): Promise<void> {
  const fetchOne = async (component: Component) => {
    const load = awaited.get(component)
    if (load) await lateCode(load)
    awaited.delete(component)
  }
  await Promise.all(components.map(fetchOne))
}
