import { findOwnProfile, findPeople } from '@/api/school-records'
import { fullName } from '@records/people/full-name'
import { hasRole } from '@/store/who'

export interface TrainerOption {
  value: string
  label: string
  designation: string | null
}

/** Whose work a report can be about: a trainer's about the own, everybody else's about any trainer's. */
export async function findTrainerOptions(): Promise<TrainerOption[]> {
  if (!hasRole('trainer')) return findPeople('trainer', 'designation')
  const own = await findOwnProfile()
  return own ? [{ value: own.user_uid, label: fullName(own.name), designation: own.designation }] : []
}
