import DOMPurify from 'dompurify'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

const cleaner = DOMPurify()

// Authored texts colour and size their words; a style that loads a file or leaves its place is dropped.
cleaner.addHook('uponSanitizeAttribute', (_element, attribute) => {
  if (attribute.attrName === 'style' && /url|expression|position|@|\\/i.test(attribute.attrValue)) {
    attribute.keepAttr = false
  }
})

/** A stored text as markup that is safe to show: decoded first, cleaned second. */
export function cleanMarkup(text: string): string {
  return cleaner.sanitize(unescapeUnicode(text), {
    USE_PROFILES: { html: true },
    FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'img', 'audio', 'video'],
    ALLOW_DATA_ATTR: false,
  })
}
