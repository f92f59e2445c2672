import { inject, type InjectionKey, type Ref } from 'vue'
import type { ScriptRunner } from '../script/runner'

/** What a page hands down to its blocks. */
export interface PageHost {
  runner: ScriptRunner
  isCartoon: boolean
  /** A drawing may take only the height that the window has left. */
  dynamicHeight: boolean
  /** The script reaches the parts of these drawings too. */
  drawings: SVGSVGElement[]
  /** The film that has the page to itself, and the layer in which it then stands. */
  enlarged: Ref<string | undefined>
  hiddendivs: Readonly<Ref<HTMLElement | null>>
}

export const pageHost: InjectionKey<PageHost> = Symbol('instructor-led page')

export const usePageHost = () => inject(pageHost) as PageHost
