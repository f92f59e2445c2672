import type { Page } from '@playwright/test'
import type { App } from 'vue'

/** Opens a screen with these parameters, as another screen would. */
export async function openScreen(page: Page, name: string, parameters: unknown): Promise<void> {
  await page.evaluate(
    async ([name, json]) => {
      // The application keeps parameters in a map of its own, which only a look-up can reach.
      const screenKey = `handed-over-${Math.random()}`
      const handedOver = { name, parameters: JSON.parse(json) as unknown }
      const { get } = Map.prototype
      Map.prototype.get = function (key) {
        return key === screenKey ? handedOver : get.call(this, key)
      }
      const { __vue_app__: app } = document.getElementById('app') as unknown as { __vue_app__: App }
      await app.config.globalProperties.$router.push({ name, state: { screenKey } })
    },
    [name, JSON.stringify(parameters)] as const,
  )
}
