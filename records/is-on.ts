/**
 * Stored content says yes as `true`, `1`, "1" or "true", and each place accepts its own forms:
 * name them at the call.
 */
export function isOn(value: unknown, forms: readonly (boolean | number | string)[] = [true, 1, '1', 'true']): boolean {
  return forms.some((form) => form === value)
}
