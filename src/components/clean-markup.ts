import { WRITTEN_TAGS } from '@records/work/written-answer'
import DOMPurify, { type Config } from 'dompurify'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'
import { mediaAddress } from './media/media-address'

/** What stays of an authored attribute: nothing that loads a foreign file or leaves its place in the page. */
export function keptAttribute(name: string, value: string): string {
  if (name === 'style') return /url|image|expression|position|@|\\/i.test(value) ? '' : value
  if (name === 'class') return /fixed|absolute|fullscreen/.test(value) ? '' : value
  if (name === 'src') return value.startsWith('data:image/') ? value : mediaAddress('image', value)
  return value
}

const cleaner = DOMPurify()

cleaner.addHook('uponSanitizeAttribute', (_element, attribute) => {
  attribute.attrValue = keptAttribute(attribute.attrName, attribute.attrValue)
})

// A link must not end the exercise that it stands in.
cleaner.addHook('afterSanitizeAttributes', (element) => {
  if (element.hasAttribute('href')) element.setAttribute('target', '_blank')
})

const KINDS = {
  authored: {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'audio', 'video', 'source', 'dialog'],
    FORBID_ATTR: ['srcset', 'background', 'popover', 'popovertarget'],
  },
  /** Within a single word. */
  inline: {
    ALLOWED_TAGS: ['b', 'strong', 'i', 'em', 'u', 's', 'mark', 'small', 'sub', 'sup', 'span', 'font', 'br'],
    ALLOWED_ATTR: ['class', 'style', 'color'],
  },
  /** What a learner wrote, which a teacher will open. */
  writing: { ALLOWED_TAGS: WRITTEN_TAGS, ALLOWED_ATTR: [], ALLOW_ARIA_ATTR: false },
} satisfies Record<string, Config>

export type MarkupKind = keyof typeof KINDS

/** A stored text as markup that is safe to show: decoded first, cleaned second. */
export function cleanMarkup(text: string, kind: MarkupKind = 'authored'): string {
  return cleaner.sanitize(unescapeUnicode(text), { ...KINDS[kind], ALLOW_DATA_ATTR: false })
}
