/** What each screen takes from its opener, by route name. */
export interface ScreenParameters {
  /** "update": the software is updated while nobody is signed in. */
  login: 'update' | undefined
  thirdPartyLogin: { accessToken?: string; username?: string; siteUid?: string }
  'view-profile': { from: 'dashboard' } | undefined
}
