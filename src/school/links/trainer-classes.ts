/**
 * A trainer's classes once the ticked ones have been given to the chosen trainers, and to nobody else. Who gets and loses
 * none keeps them in their order.
 */
export function classesAfter(taught: string[] | null, ticked: string[], isChosen: boolean): string[] | null {
  if (ticked.every((id) => (taught ?? []).includes(id) === isChosen)) return taught
  const classes = [...(taught ?? []).filter((id) => !ticked.includes(id)), ...(isChosen ? ticked : [])]
  return classes.length ? classes : null
}
