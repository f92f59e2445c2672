import DOMPurify from 'dompurify'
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

/** A stored text as markup that is safe to show: decoded first, cleaned second. */
export function cleanMarkup(text: string): string {
  return cleaner.sanitize(unescapeUnicode(text), {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'audio', 'video', 'source', 'dialog'],
    FORBID_ATTR: ['srcset', 'background', 'popover', 'popovertarget'],
    ALLOW_DATA_ATTR: false,
  })
}
