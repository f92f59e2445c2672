/** The entries with another one in this position. (`Array.with` does the same, but not on old phones.) */
export const replaced = <Entry>(entries: readonly Entry[], position: number, entry: Entry): Entry[] =>
  entries.map((earlier, other) => (other === position ? entry : earlier))
