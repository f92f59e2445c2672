import type { Media } from '@records/content/asset-content'

export type MediaKind = keyof Media

/** An article's paragraphs. */
export function paragraphsOf(article: Media['article']): string[] {
  if (!article) return []
  return typeof article === 'string' ? [article] : article.map(({ text }) => text ?? '')
}

/** The media that there are, in the order in which they are offered. An article counts when it begins with words. */
export function presentMedia(media: Media | undefined): MediaKind[] {
  const kinds: MediaKind[] = ['image', 'audio', 'video', 'article']
  return kinds.filter((kind) => (kind === 'article' ? paragraphsOf(media?.article)[0]?.trim() : media?.[kind]))
}
