/** The same entries in a random order, each order as likely as any other. */
export function shuffled<Entry>(entries: readonly Entry[]): Entry[] {
  const result = [...entries]
  for (let last = result.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1))
    ;[result[last], result[other]] = [result[other] as Entry, result[last] as Entry]
  }
  return result
}
