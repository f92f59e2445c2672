import { readContent, type AssetContent } from '@records/content/asset-content'
import { onScopeDispose } from 'vue'
import { app } from '@/api/server-client'
import { settings } from '@/api/settings'

/** "" where there is none. */
export const assetServer = settings.ASSET_SERVER_URL === 'self' ? app.SITE_SERVER_URL : settings.ASSET_SERVER_URL

/** Undefined when the asset cannot be had; the console tells an author why. */
export async function fetchAsset(...ids: string[]): Promise<AssetContent | undefined> {
  // Not even encoded do these stay names in a path.
  if (!assetServer || ids.some((id) => id === '.' || id === '..')) return undefined
  try {
    const answer = await fetch([assetServer, 'api/assetbyuid', ...ids.map(encodeURIComponent)].join('/'), {
      headers: { Accept: 'application/json', 'Access-Control-Allow-Origin': '*' },
    })
    const [record] = (await answer.json()) as { content: string }[]
    return readContent(record?.content)
  } catch (error) {
    console.error('The asset server did not give the asset', ids, error)
    return undefined
  }
}

/** Media come from the asset server for as long as the calling page is open. */
export function useAssetServerMedia(): void {
  app.PREVIEW_MEDIA_URL = assetServer && `${assetServer}/uploads`
  onScopeDispose(() => (app.PREVIEW_MEDIA_URL = ''))
}
