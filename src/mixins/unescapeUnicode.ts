/**
 * Stored texts may write a character as a backslash, "u" and four hexadecimal digits: gives the character itself.
 * A text that was left out is "", one that was stored as a number its digits.
 */
export function unescapeUnicode(text?: string | number | null): string {
  return String(text ?? '').replace(/\\u([0-9a-f]{4})/gi, (_escape, digits: string) =>
    String.fromCharCode(parseInt(digits, 16)),
  )
}
