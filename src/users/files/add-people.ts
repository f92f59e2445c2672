import { countRecords } from '@/api/count-records'
import { errorCode } from '@/api/refusals'
import { app } from '@/api/server-client'
import { reasonOf } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'
import type { ImportedPerson } from './import-file'

export interface SetAside {
  person: ImportedPerson
  message: string
}

const TAKEN = 'Username is already exists'

/** One after the other, so that nobody else waits for the server. Answers those who were not added, and why. */
export async function addCsvData(people: ImportedPerson[], roleId: string, onEach: () => void): Promise<SetAside[]> {
  const alias = useSession().auth.user?.username?.replace(/^[^@]*@/, '')
  const setAside: SetAside[] = []
  for (const [place, person] of people.entries()) {
    const { profile, username, password } = person
    const userName = `${username}@${alias}`.toLowerCase()
    try {
      if (await countRecords('users', { username: userName })) setAside.push({ person, message: TAKEN })
      else await app.service('user-profile').create({ ...profile, user_uid: roleId, userName, password })
    } catch (error) {
      const code = errorCode(error)
      if (code !== 400 && code !== 409) {
        // It is not this row's fault, and so the others would fare no better.
        console.error('The import broke off', error)
        const message = `Not imported: ${reasonOf(error) ?? 'the server did not answer'}`
        return [...setAside, ...people.slice(place).map((left) => ({ person: left, message }))]
      }
      setAside.push({ person, message: code === 409 ? TAKEN : `Not imported: ${reasonOf(error)}` })
    }
    onEach()
  }
  return setAside
}
