/** Where the tiles lie: in the bank, or one in a gap. A tile is its number in the exercise. */
export interface Board {
  bank: number[]
  gaps: (number | null)[][]
}

export interface Gap {
  item: number
  gap: number
}

/** The board after a tile was dropped: what lay in the gap goes to the end of the bank. */
export function dropTile({ bank, gaps }: Board, tile: number, target: Gap | 'bank'): Board {
  const isTarget = (item: number, gap: number) => target !== 'bank' && target.item === item && target.gap === gap
  const driven = target === 'bank' ? tile : (gaps[target.item]?.[target.gap] ?? null)
  if (driven === tile && target !== 'bank') return { bank, gaps }
  return {
    bank: [...bank.filter((other) => other !== tile), ...(driven === null ? [] : [driven])],
    gaps: gaps.map((tiles, item) =>
      tiles.map((other, gap) => (isTarget(item, gap) ? tile : other === tile ? null : other)),
    ),
  }
}

export function firstEmptyGap({ gaps }: Board): Gap | undefined {
  const item = gaps.findIndex((tiles) => tiles.includes(null))
  return item < 0 ? undefined : { item, gap: gaps[item]?.indexOf(null) ?? 0 }
}
