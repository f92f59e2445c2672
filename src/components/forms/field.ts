/** True, or what is wrong. */
export type Rule<Value> = (value: Value) => true | string

export interface FieldProps<Value> {
  label: string
  required?: boolean
  rules?: Rule<Value>[]
}

/**
 * The check for being filled comes before the field's own rules.
 */
export function rulesOf<Value>({ required, rules = [] }: FieldProps<Value>): Rule<Value>[] {
  // Undefined, null and blank text fail; 0 and false pass, since their text is not empty.
  const isFilled: Rule<Value> = (value) => String(value ?? '').trim() !== '' || 'This is required'
  return required ? [isFilled, ...rules] : rules
}
