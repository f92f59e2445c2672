/** Uids of people and schools, and ids of records that belong to somebody else: see the set-up of access.test.ts. */
export type Ids = Record<string, string | number>

/** A call by hand for what the caller has no right to: it is refused with a code, or reaches 0 records. */
export type Refusal = [who: string, service: string, method: string, call: (ids: Ids) => unknown[], answer: number]
