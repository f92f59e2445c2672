import type { SiteServer } from '../access/site-server'

/** A call of a school's own server that has shown the key of `site_uuid`. It opens that school and nothing else. */
export type SchoolCall = SiteServer & { site_uuid: string }

/** What the hosted server does at such a call. Question and answer travel as JSON. */
export type SchoolAnswer = (call: SchoolCall, question: never) => unknown
