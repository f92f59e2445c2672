import { readContent, type AssetContent } from '@records/content/asset-content'
import type { GroupEntry } from '@records/content/ilt-page'
import { findAssets } from '@/api/products'
import { rowsOf } from '@/exercises/contract/contract'

/** The pages of one slide: several for a nested group. A page that could not be had is undefined. */
export type Slide = (AssetContent | undefined)[]

export const isGroup = (asset?: AssetContent): boolean => asset?.content.info.asset_type_alias === 'GRP'

/** The contents of these assets, in their order. */
export async function findMembers(uids: string[]): Promise<Slide> {
  const found = uids.length ? await findAssets(uids) : undefined
  return uids.map((uid) => readContent(found?.get(uid)?.content))
}

const membersOf = (group: AssetContent) => findMembers(rowsOf<GroupEntry>(group).map(({ value }) => value))

/** In the player, a member that is a group itself is one slide. */
export async function fetchSlides(group: AssetContent): Promise<Slide[]> {
  const members = await membersOf(group)
  return Promise.all(members.map((member) => (member && isGroup(member) ? membersOf(member) : [member])))
}
