import type { Middleware } from 'koa'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { namesIn } from './serve-files'

/** The asset server of the two preview pages, where the settings make this server one. It asks for no session. */
export function serveAssets({ settings, database }: SiteServer): Middleware {
  return async (context, next) => {
    if (!settings.isAssetServer) return next()
    const [area, question, uid] = namesIn(context.url)
    if (area === 'uploads') context.url = context.url.replace('uploads', 'media')
    if (area !== 'api' || question !== 'assetbyuid' || !uid || uid.includes('\0')) return next()

    context.set({ 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': 'Access-Control-Allow-Origin' })
    if (context.method === 'OPTIONS') context.status = 204
    if (context.method !== 'GET') return
    context.body = await database.rows(
      sql`SELECT asset_uid AS uid, content::text FROM assets WHERE asset_uid = ${uid} ORDER BY id DESC LIMIT 1`,
    )
  }
}
