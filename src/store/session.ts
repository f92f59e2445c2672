import type { CustomerBranding } from '@records/school/site-config'
import type { LoginResult } from '@records/people/login-result'
import { defineStore } from 'pinia'
import { storage } from './storage'

export interface SiteInfo {
  siteUid: string
  siteName: string
}

/** Who is signed in, to which school, under which branding, and what the server said about itself. */
export const useSession = defineStore('session', {
  state: () => ({
    auth: {
      accessToken: storage.get('feathers-jwt'),
      user: null as LoginResult['user'] | null,
    },
    /** The whole answer of the sign-in. */
    userLoggedInfo: null as LoginResult | null,
    siteInfo: null as SiteInfo | null,
    customerBranding: null as CustomerBranding | null,
    /** The answer of `get-server-type`. */
    servername: null as string | null,
    /** The answer of `get-media-end-point`: "live" takes course media from the content repository. */
    endpointname: null as string | null,
    /** True while a live class runs. */
    sessionflg: false,
  }),
  actions: {
    setAuth(user: LoginResult['user'] | null) {
      this.auth.user = user
    },
    setAuthToken(accessToken: string | null) {
      this.auth.accessToken = accessToken
    },
    setUserLoggedInfo(answer: LoginResult | null) {
      this.userLoggedInfo = answer
    },
    setSiteInfo(site: SiteInfo | null) {
      this.siteInfo = site
    },
    setCustomerBranding(branding: CustomerBranding | null) {
      this.customerBranding = branding
    },
    setServername(name: string) {
      this.servername = name
    },
    setEndpointname(name: string) {
      this.endpointname = name
    },
    updatesessionflg(running: boolean) {
      this.sessionflg = running
    },
  },
  kept: ['auth', 'userLoggedInfo', 'siteInfo', 'customerBranding', 'servername', 'endpointname'],
})
