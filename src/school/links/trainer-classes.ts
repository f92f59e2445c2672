/** A trainer's classes once the ticked ones have been given to the chosen trainers, and to nobody else. */
export function classesAfter(taught: string[] | null, ticked: string[], isChosen: boolean): string[] | null {
  const classes = [...(taught ?? []).filter((id) => !ticked.includes(id)), ...(isChosen ? ticked : [])]
  return classes.length ? classes : null
}
