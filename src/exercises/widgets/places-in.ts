/**
 * For each of the `wanted` texts, the place of one that reads the same; -1 where none is left. Equal texts can stand for
 * each other, but each only once.
 */
export function placesIn(texts: readonly string[], wanted: readonly string[]): number[] {
  const left: (string | undefined)[] = [...texts]
  return wanted.map((text) => {
    const place = left.indexOf(text)
    if (place >= 0) left[place] = undefined
    return place
  })
}
