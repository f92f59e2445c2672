import type { AssetInfo } from '@records/content/asset-content'
import type { AssetType } from '@records/content/asset-types'
import { isOn } from '@records/is-on'
import type { Component } from 'vue'
import type { ExerciseRules } from './contract'

/** A line of a table of types. */
export interface ExerciseType {
  /** The asset's type code; with a subtype only that variant, without one all that are left. */
  code: AssetType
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
