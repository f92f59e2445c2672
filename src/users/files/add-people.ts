import { uid } from 'quasar'
import { errorCode } from '@/api/refusals'
import { app } from '@/api/server-client'
import { forEachOf } from '@/mixins/screen/for-each'
import { headlineOf, reasonOf } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'
import type { ImportedPerson } from './import-file'

export interface SetAside {
  person: ImportedPerson
  message: string
}

/** Answers those who were not added, and why. */
export async function addCsvData(people: ImportedPerson[], roleId: string, onEach: () => void): Promise<SetAside[]> {
  const alias = useSession().auth.user?.username?.replace(/^[^@]*@/, '')
  const userNameOf = ({ username }: ImportedPerson) => `${username}@${alias}`.toLowerCase()
  // The server knows by the uid whom it has already, when an answer gets lost.
  const add = (person: ImportedPerson) =>
    app.service('user-profile').create({
      ...person.profile,
      uid: uid(),
      user_uid: roleId,
      userName: userNameOf(person),
      password: person.password,
    })

  const first = new Map([...people].reverse().map((person) => [userNameOf(person), person]))
  const isFirst = (person: ImportedPerson) => first.get(userNameOf(person)) === person
  const left = await forEachOf(people.filter(isFirst), add, onEach)
  // Of a name that comes twice, the first row gets it.
  left.push(
    ...(await forEachOf(
      people.filter((person) => !isFirst(person)),
      add,
      onEach,
    )),
  )
  return left
    .sort(({ one }, { one: other }) => people.indexOf(one) - people.indexOf(other))
    .map(({ one, error }) => ({ person: one, message: messageOf(error) }))
}

function messageOf(error: unknown): string {
  if (errorCode(error) === 409) return 'Username is already exists'
  return headlineOf(error, `Not imported: ${reasonOf(error) ?? 'the server did not answer'}`)
}
