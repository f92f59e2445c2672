import { app } from '@/api/server-client'
import type { OnlineNews, OnlineUser } from '@/api/services'
import { useSession } from '@/store/session'
import { usePoll } from './screen/polling'

const ROLES = ['incharge', 'trainer', 'staff', 'learner'] as const
type OnlineRole = (typeof ROLES)[number]

/** Everybody else who is online (parents, administrators, roles that the school made) is in none of the lists. */
export type OnlineUsersByRole = Record<OnlineRole, OnlineUser[]>

/** The roles' ids are each school's own, and asked for once. */
let roleIds: { school?: string; byRole: Map<OnlineRole, string> } = { byRole: new Map() }

export function useRoleOnline() {
  const session = useSession()
  /** Only what has changed since travels. */
  let last = { stamp: '', people: [] as OnlineUser[] }

  async function fetchRoleId(): Promise<void> {
    const school = session.siteInfo?.siteUid
    const { data } = await app.service('roles').find({ query: { $select: ['uid', 'title'] } })
    const byRole = new Map<OnlineRole, string>()
    for (const role of ROLES) {
      const uid = data.find(({ title }) => title.toLowerCase() === role)?.uid
      if (uid) byRole.set(role, uid)
    }
    roleIds = { school, byRole }
  }

  /** Who is signed in at this moment. */
  async function totalUserOnline(): Promise<OnlineUsersByRole> {
    if (roleIds.school !== session.siteInfo?.siteUid) await fetchRoleId()
    const news = await app.service('who-is-online').find({ query: { known: last.stamp, onlyChanges: true } })
    last = { stamp: news.stamp, people: withNews(last.people, news) }
    const inRole = (role: OnlineRole) => last.people.filter(({ roleTypeId }) => roleTypeId === roleIds.byRole.get(role))
    return {
      incharge: inRole('incharge'),
      trainer: inRole('trainer'),
      staff: inRole('staff'),
      learner: inRole('learner'),
    }
  }

  return { totalUserOnline }
}

/** In the order of the server's own list. */
function withNews(before: OnlineUser[], { people, gone }: OnlineNews): OnlineUser[] {
  if (!people || !gone) return people ?? before
  const changed = new Set([...gone, ...people.map(({ uid }) => uid)])
  return [...before.filter(({ uid }) => !changed.has(uid)), ...people].sort((one, other) => one.id - other.id)
}

/** Who is online, kept up to date for as long as the screen lives. */
export function useOnlineUsers(setDuration: number) {
  const nobody: OnlineUsersByRole = { incharge: [], trainer: [], staff: [], learner: [] }
  return usePoll(useRoleOnline().totalUserOnline, setDuration, nobody)
}
