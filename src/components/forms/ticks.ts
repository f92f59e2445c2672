/** What one box for all these values shows: true for all, null for some, false for none. */
export function tickOf<Value>(values: readonly Value[], ticked: readonly Value[]): boolean | null {
  const chosen = new Set(ticked)
  const count = values.filter((value) => chosen.has(value)).length
  return count === 0 ? false : count === values.length || null
}

/** The ticks, in the order in which they were made, after these values have been ticked or unticked. */
export function withTicks<Value>(ticked: readonly Value[], values: readonly Value[], isOn: boolean | null): Value[] {
  const changed = new Set(values)
  return isOn ? [...new Set([...ticked, ...values])] : ticked.filter((value) => !changed.has(value))
}
