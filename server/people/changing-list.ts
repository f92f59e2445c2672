import { randomBytes } from 'node:crypto'

/** A list of people that tells whoever knows it from before only what has changed since. */
export function changingList<Person extends { uid: string }>() {
  // Another process, and a list that was forgotten meanwhile, know nothing of the stamps of this one.
  const name = randomBytes(6).toString('base64url')
  let version = 0
  let people: Person[] = []
  /** Everybody who was ever in the list, with the version that brought the last change; without `text`, they are gone. */
  const entries = new Map<string, { text?: string; version: number }>()

  return {
    all: () => people,

    update(now: Person[]) {
      const texts = new Map(now.map((one) => [one.uid, JSON.stringify(one)]))
      const changed = [...new Set([...entries.keys(), ...texts.keys()])].filter(
        (uid) => texts.get(uid) !== entries.get(uid)?.text,
      )
      if (changed.length) version++
      for (const uid of changed) entries.set(uid, { text: texts.get(uid), version })
      people = now
    },

    /** What is new to whoever has the stamp `known`. Without `gone`, the people are all that there are. */
    since(known: unknown, onlyChanges: boolean): { stamp: string; people?: Person[]; gone?: string[] } {
      const stamp = `${name} ${version}`
      if (known === stamp) return { stamp }
      const [knownName, knownVersion] = String(known).split(' ')
      if (!onlyChanges || knownName !== name) return { stamp, people }
      const news = new Map([...entries].filter(([, entry]) => entry.version > Number(knownVersion)))
      return {
        stamp,
        people: people.filter(({ uid }) => news.has(uid)),
        gone: [...news].flatMap(([uid, { text }]) => (text === undefined ? uid : [])),
      }
    },
  }
}
