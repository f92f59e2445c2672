import type { CourseNode } from '@records/product'

/** What each screen takes from its opener, by route name. */
export interface ScreenParameters {
  /** A level of the course tree; names in `coursePermission` are hidden. */
  coursedynamic: {
    coursedata: CourseNode
    pagename: string
    backdata: CourseNode[]
    level: number
    coursePermission: string[]
  }
  /** "update": the software is updated while nobody is signed in. */
  login: 'update' | undefined
  thirdPartyLogin: { accessToken?: string; username?: string; siteUid?: string }
  'view-profile': { from: 'dashboard' } | undefined
}
