/*
 * Supplies the building blocks for lesson pages. Small functions make unnumbered parts and script
 * steps, page gives the parts their ids and parents, and demoAsset wraps the result as an asset.
 * Parts that a script refers to must have their id before page runs; the others get one there.
 */
import type { ElementId, IltNode, IltScript, IltStep, IltStepItem, IltStyle } from '@records/content/ilt-page'
import type { DemoAsset } from '../demo-asset'

/** A node before its page has numbered it. Those that the script names bring an `id`, below 100. */
export type Part = Omit<IltNode, 'items'> & { id?: number; items?: Part[]; [more: string]: unknown }

export const row = (...items: Part[]): Part => ({ type: 'row', items })

/**
 * The given style is spread last, so it can add to or replace the width and decoration_classes.
 */
export const cell = (percent: number, mime: string, items: Part[], style?: IltStyle): Part => ({
  type: 'column',
  mime,
  style: { width: `${percent}%`, decoration_classes: null, ...style },
  items,
})

/**
 * Returns a copy, leaving the part passed in without the id.
 */
export const named = (id: number, part: Part): Part => ({ ...part, id })

export const texts = (...sources: string[]): Part[] => sources.map((source) => ({ type: 'text', source }))

export const centred = (...sources: string[]) => texts(...sources).map((text) => ({ ...text, class: 'textCenter' }))

export const picture = (source: string, style?: IltStyle): Part => ({ type: 'image', source, style })

export const button = (id: number, source: string, more?: Part): Part => ({ id, type: 'button', source, ...more })

/** A recording is named after its words; `text` is only there for the script that makes it. */
export function spoken(text: string) {
  // Only the first seven runs of letters count: "A rabbit. A kite. An elephant. An umbrella."
  // becomes a-rabbit-a-kite-an-elephant-an.mp3. Texts that agree in those seven share one file
  // name.
  const words = text.toLowerCase().match(/[a-z]+/g) ?? []
  return { text, source: `${words.slice(0, 7).join('-')}.mp3` }
}

export const step = (displayString: string, ...items: IltStepItem[]): IltStep => ({ displayString, items })

export const act = (action: string, ...referances: ElementId[]): IltStepItem => ({ action, referances, source: [] })

/**
 * Plays a file by name, so referances is empty; act('audPlay', 2) instead points to an audio part
 * on the page.
 */
export const say = (text: string) => ({ action: 'audPlay', referances: [], source: [spoken(text).source], text })

export function demoAsset(number: number, asset_name: string, content: DemoAsset['content']['content']): DemoAsset {
  // The number must be unique among these assets and have at most two digits: 4 ends the uid in
  // 1504, while 100 would make it too long.
  const asset_uid = `a55e7000-0000-4000-8000-0000000015${String(number).padStart(2, '0')}`
  return { asset_uid, asset_name, tags: ['A1', 'whole class'], content: { content } }
}

/**
 * Numbers start at 100 on each call, so they never meet the fixed ids below 100. A parent takes
 * its number before its children: page 100, row 101, first cell 102, its text 103. A part with its
 * own id uses up no number. Chat items are lines of talk, not parts, and pass through unchanged.
 */
export function page(number: number, name: string, rows: Part[], action_button?: IltScript, is_cartoon = false) {
  let nextId = 100
  function numbered({ id = nextId++, items, ...part }: Part, parent: number | null): IltNode {
    const inner = part.type === 'chat' ? items : items?.map((item) => numbered(item, id))
    return { ...part, myId: { self: id, parent }, items: inner }
  }
  const content = [numbered({ type: 'page', items: [row(...rows)] }, null)]
  return demoAsset(number, name, {
    info: { asset_type_alias: 'ILT', duration: '03:00', is_cartoon },
    epage: { options: { content: { content, action_button } } },
  })
}
