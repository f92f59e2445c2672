import type { GroupEntry } from '@records/content/ilt-page'

/**
 * The uids on each slide of a previewed group. The first `internal` entry heads a sub-group of all other internal ones,
 * which is stepped through on the slide that its `order` names.
 */
export function previewSlides(entries: GroupEntry[]): string[][] {
  const [head, ...inner] = entries.filter(({ internal }) => internal === true)
  const slides: GroupEntry[] = []
  for (const entry of entries) {
    const isPlain = entry.internal === undefined || entry.internal === null
    if (isPlain || (head && !(slides.includes(head) && entry.parent === head.value))) slides.push(entry)
  }
  return slides.map((entry, index) =>
    (entry === head && Number(entry.order) === index ? [entry, ...inner] : [entry]).map(({ value }) => value),
  )
}
