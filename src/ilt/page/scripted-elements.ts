import { onMounted, watchPostEffect, type Ref } from 'vue'
import type { ScriptRunner } from '../script/runner'

/**
 * Does to the elements what the script says, be they nodes, parts of an authored text or shapes of a drawing. They are
 * looked up in this page only, and a drawing that arrives late joins in at the step where the page is.
 */
export function useScriptedElements(
  runner: ScriptRunner,
  page: Readonly<Ref<HTMLElement | null>>,
  drawings: SVGSVGElement[],
) {
  const bound = new WeakSet<Element>()

  function makeHotspot(element: HTMLElement | SVGElement) {
    // A button block counts its own presses.
    if (bound.has(element) || element.matches('button')) return
    bound.add(element)
    const press = () => runner.buttonClick(element.id)
    element.addEventListener('click', press)
    element.addEventListener('keydown', (event) => (event as KeyboardEvent).key === 'Enter' && press())
    element.setAttribute('role', 'button')
    if (!element.textContent?.trim()) element.setAttribute('aria-label', element.id)
    element.tabIndex = 0
    element.style.cursor = 'pointer'
  }

  function follow() {
    const roots = [page.value ?? [], drawings].flat()
    const named = roots.flatMap((root) => [root, ...root.querySelectorAll<HTMLElement | SVGElement>('[id]')])
    for (const element of named) {
      const display = runner.displays.get(element.id)
      if (display) element.style.setProperty('display', display, display === 'none' ? 'important' : '')
      if (runner.hotspots.includes(element.id)) makeHotspot(element)
    }
  }
  onMounted(() => watchPostEffect(follow))
}
