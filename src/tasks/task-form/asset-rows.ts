import type { Asset } from '@records/content/asset'
import { type Lesson, titleOf } from '@records/content/course-tree'
import { clockSeconds } from '@records/durations'
import { isOn } from '@records/is-on'

/** An asset as a teacher picks it. */
export interface AssetRow {
  id: string
  value: string
  /** The names from the top of the course down to the asset. */
  way: string[]
  asset: Asset
  type: string
  seconds: number
  /** A child is played with its parent, and so is picked with it. */
  is_child: boolean
  is_parent: boolean
  children: string[]
}

const evaluateAssetArr = ['REC', 'DIC', 'NB', 'CI', 'WW', 'BOOK']

/** Whether a teacher can choose to evaluate it. */
export const isEvaluable = ({ type }: AssetRow) => evaluateAssetArr.includes(type)

/** The assets of lessons, each once: first those that have a place in `order`, then the others as in the lessons. */
export function rowsOf(lessons: Lesson[], assets: Map<string, Asset>, order: string[]): AssetRow[] {
  const rows = new Map<string, AssetRow>()
  for (const { way, items } of lessons) {
    for (const item of items) {
      const asset = assets.get(item.id)
      if (asset && !rows.has(item.id)) rows.set(item.id, rowOf(asset, titleOf(item), way))
    }
  }
  return [...new Set([...order, ...rows.keys()])].flatMap((id) => rows.get(id) ?? [])
}

function rowOf(asset: Asset, value: string, above: string[]): AssetRow {
  const { info, epage } = asset.content.content
  const is_parent = isOn(epage.options.is_parent)
  return {
    id: asset.asset_uid,
    value,
    way: [...above, value],
    asset,
    type: info.asset_type_alias,
    seconds: clockSeconds(info.duration),
    is_child: isOn(epage.options.is_child),
    is_parent,
    children: is_parent ? (epage.options.reference_assets ?? []).map((child) => child.value) : [],
  }
}

/** The ticks after the teacher has ticked these of the listed rows: children follow their parents, unlisted rows stay. */
export function ticksAfter(ticks: string[], listed: AssetRow[], wanted: string[]): string[] {
  const isListed = (id: string) => listed.some((row) => row.id === id)
  const childrenOf = (ids: string[]) => listed.flatMap(({ id, children }) => (ids.includes(id) ? children : []))
  const orphans = childrenOf(ticks.filter((id) => !wanted.includes(id)))
  return [
    ...ticks.filter((id) => !isListed(id)),
    ...new Set([...wanted.filter((id) => !orphans.includes(id)), ...childrenOf(wanted).filter(isListed)]),
  ]
}
