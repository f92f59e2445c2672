import type { AssetInfo } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { defineAsyncComponent, type Component } from 'vue'
import type { ExerciseRules } from './contract'

/** A line of a table of types. */
export interface ExerciseType {
  /** The asset's type code; with a subtype only that variant, without one all that are left. */
  code: string
  subtype?: string
  /** A variant that is told by a flag. */
  onlyWith?: string
  /** The variant that the previews and the parent view show. */
  onlyInPreview?: boolean
  rules: ExerciseRules
  component: Component
}

/** The first line that fits an asset. */
export function typeIn(types: ExerciseType[], info: AssetInfo, isPreview = false): ExerciseType | undefined {
  return types.find(
    ({ code, subtype, onlyWith, onlyInPreview }) =>
      code === info.asset_type_alias &&
      (!subtype || subtype === info.asset_subtype) &&
      (!onlyWith || isOn(info[onlyWith])) &&
      (isPreview || !onlyInPreview),
  )
}

const loaders = new Map<Component, () => Promise<unknown>>()

/** A component whose code comes when it is first shown, however often that has to be tried. */
export function fetched(load: () => Promise<{ default: Component }>): Component {
  const component = defineAsyncComponent({ loader: load, onError: (_error, retry) => setTimeout(retry, 3_000) })
  loaders.set(component, load)
  return component
}

/** Brings the code of these types now, so that a learner can go on when the server cannot be reached. */
export async function fetchCode(types: (ExerciseType | undefined)[]): Promise<void> {
  await Promise.allSettled(types.map((type) => type && loaders.get(type.component)?.()))
}
