import type { Flag } from './asset-content'

/**
 * Stored content says yes as `true`, `1`, "1" or "true", and each place accepts its own forms:
 * name them at the call.
 */
export function isOn(value: Flag, forms: readonly (boolean | number | string)[] = [true, 1, '1', 'true']): boolean {
  return value !== null && value !== undefined && forms.includes(value)
}
