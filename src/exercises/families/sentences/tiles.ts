/** A word that lies somewhere; the same word can lie there twice. */
export interface Tile<Item> {
  id: number
  item: Item
}

let lastId = 100_000

export const tileOf = <Item>(item: Item): Tile<Item> => ({ id: lastId++, item })

/** The rows after a drop, of which `row` holds the tiles with these ids. */
export function withOrder<Item>(rows: Tile<Item>[][], row: number, ids: number[]): Tile<Item>[][] {
  const all = rows.flat()
  return rows.map((tiles, other) =>
    other === row
      ? ids.flatMap((wanted) => all.find(({ id }) => id === wanted) ?? [])
      : tiles.filter(({ id }) => !ids.includes(id)),
  )
}
