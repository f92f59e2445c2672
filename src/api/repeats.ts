/** Who signs in and out on which connection is for the session to say, and files go on from the part that has arrived. */
const GO_ON_BY_THEMSELVES = ['authentication', 'uploads']
/** A school has one of each: the server knows them without a `uid`. */
const ONE_FOR_A_SCHOOL = ['defs', 'school-term', 'default-school-setup-student', 'add-dynamic-roles-permissions']

/**
 * Whether a call does no harm when it comes to the server twice, because the answer to the first got lost. A patch says how
 * things shall be, and what is removed is gone. A new record is known again by the `uid` that it brings along.
 */
export function mayBeRepeated(service: string, method: string, body: unknown): boolean {
  if (GO_ON_BY_THEMSELVES.includes(service)) return false
  // A learner whose exam is given again begins at once: the second call would remove the new answers too.
  if (service === 'user-logs' && method === 'remove') return false
  return method !== 'create' || ONE_FOR_A_SCHOOL.includes(service) || Boolean((body as { uid?: string }).uid)
}

/** Whether it may have left something that people find. A file whose answer got lost has no name yet in any record. */
export const isFoundLater = (service: string, method: string): boolean =>
  !['find', 'get'].includes(method) && !GO_ON_BY_THEMSELVES.includes(service)
