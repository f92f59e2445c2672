import type { AssetContent, AssetInfo } from '@records/content/asset-content'

/** A small item for a test. */
export function exerciseItem(code: string, content: unknown, info: Partial<AssetInfo> = {}): AssetContent {
  return { content: { info: { asset_type_alias: code, ...info }, epage: { options: { content } } } }
}
