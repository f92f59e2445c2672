/*
 * Runs useRoleOnline against canned server answers, as one story in which later steps build on the
 * list that earlier ones left. A first school checks the sorting by role, a second that role ids
 * are fetched anew, and the rest feeds no news, a whole list and partial changes to the same
 * totalUserOnline.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useSession } from '@/store/session'
import { useRoleOnline } from './RoleOnlineMixin'

/**
 * Read only when find is called, so a step can swap an answer before its next request.
 */
const answers: Record<string, unknown> = {}
vi.mock('@/api/server-client', () => ({ app: { service: (name: string) => ({ find: async () => answers[name] }) } }))

const learner = { uid: 'anna', roleTypeId: 'green-learner' }

test('sorts who is online by the roles of the own school, also where one of them is missing, and keeps up with changes', async () => {
  setActivePinia(createPinia())
  useSession().setSiteInfo({ siteUid: 'GREEN', siteName: 'Green School' })
  answers['who-is-online'] = { people: [learner, { uid: 'a parent', roleTypeId: 'green-parent' }] }
  answers.roles = {
    data: [
      { uid: 'green-incharge', title: 'Incharge' },
      { uid: 'green-learner', title: 'learner' },
    ],
  }
  expect(await useRoleOnline().totalUserOnline()).toEqual({ incharge: [], trainer: [], staff: [], learner: [learner] })

  useSession().setSiteInfo({ siteUid: 'BLUE', siteName: 'Blue School' })
  answers['who-is-online'] = { people: [{ uid: 'ben', roleTypeId: 'blue-learner' }] }
  answers.roles = { data: [{ uid: 'blue-learner', title: 'learner' }] }
  const { totalUserOnline } = useRoleOnline()
  expect((await totalUserOnline()).learner).toHaveLength(1)

  // An answer without people leaves the earlier list as it was.
  answers['who-is-online'] = { stamp: 'as before' }
  expect((await totalUserOnline()).learner).toHaveLength(1)

  const online = (uid: string, id: number) => ({ uid, id, roleTypeId: 'blue-learner' })
  const uidsAfter = async (news: object) => {
    answers['who-is-online'] = news
    return (await totalUserOnline()).learner.map(({ uid }) => uid)
  }
  // People without gone are a whole list, which replaces the earlier one.
  expect(await uidsAfter({ people: [online('ben', 2), online('dev', 4)] })).toEqual(['ben', 'dev'])
  // With gone it is a change: ben is replaced, not doubled, dev stays, and the ids 2, 3, 4 give
  // the order.
  expect(await uidsAfter({ people: [online('ben', 2), online('chitra', 3)], gone: [] })).toEqual([
    'ben',
    'chitra',
    'dev',
  ])
  expect(await uidsAfter({ people: [online('asha', 1)], gone: ['ben'] })).toEqual(['asha', 'chitra', 'dev'])
})
