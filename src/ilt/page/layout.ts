import type { IltNode, IltStyle } from '@records/content/ilt-page'
import { keptAttribute } from '@/components/clean-markup'

const TEXT_BLOCKS = {
  heading: ['lxheading', 'lxbigheading', 'lxsubheading', 'lxbigsubheading', 'lxlistheading'],
  chit: ['lxsmallchit', 'lxminheight', 'lxmaxheight', 'lxsmallchit1', 'lxsmallchit2'],
  listItem: ['lxunorderedlist', 'lxlist', 'lxlistnormal', 'lxlistbg'],
  panel: ['lxinstruction', 'lxarticle'],
  avatar: ['lxavtar'],
}
const OWN_BLOCKS = ['image', 'audio', 'video', 'button', 'svg', 'chat'] as const

export type Block = keyof typeof TEXT_BLOCKS | (typeof OWN_BLOCKS)[number] | 'text' | 'classActivity'

/** A node in its place on the page. */
export interface Placed {
  id: string
  node: IltNode
  block: Block | 'container'
  /** The mime and the style of the node that lists it. */
  mime?: string
  styleData?: IltStyle | null
  /** The ids of all that it stands in; none at the top of the page. */
  within: string[]
  children: Placed[]
}

function blockOf({ type, source }: IltNode, mime = ''): Placed['block'] | undefined {
  if (type === 'image' && mime === 'lxavtar') return 'avatar'
  if (type !== 'text') return OWN_BLOCKS.find((block) => block === type) ?? 'container'
  const named = Object.entries(TEXT_BLOCKS).find(([, mimes]) => mimes.includes(mime))
  return named ? (named[0] as Block) : source ? 'text' : undefined
}

/** The page as it is shown (`top`), and all that is on it in the order of listing. */
export function layOut(nodes: IltNode[]) {
  const top: Placed[] = []
  const all: Placed[] = []
  const byId = new Map<string, Placed>()

  function add(siblings: Placed[], made: Omit<Placed, 'id' | 'children'>) {
    const placed = { ...made, id: String(made.node.myId?.self ?? ''), children: [] }
    siblings.push(placed)
    all.push(placed)
    if (placed.id) byId.set(placed.id, placed)
  }

  function placeBeside({ myId }: IltNode, made: Omit<Placed, 'id' | 'children' | 'within'>) {
    const parent = byId.get(String(myId?.parent))
    if (parent) add(parent.children, { ...made, within: [...parent.within, parent.id] })
  }

  function visit(lister: IltNode, styleData?: IltStyle | null) {
    const { items, mime } = lister
    if (!items?.length && mime === 'lxclassactivity') placeBeside(lister, { node: {}, block: 'classActivity' })
    for (const node of typed(items)) {
      const block = blockOf(node, mime)
      if (block) placeBeside(node, { node, block, mime, styleData })
      visit(node, node.style)
    }
  }

  for (const node of typed(nodes)) {
    add(top, { node, block: 'container', within: [] })
    visit(node)
  }
  return { top, all }
}

const typed = (nodes: IltNode['items']) => (Array.isArray(nodes) ? nodes.filter((node) => node?.type) : [])

/** Class names by an author, without those that would take an element out of the page. */
export const authoredClasses = (...names: (string | string[] | null | undefined)[]): string =>
  names
    .flat()
    .map((name) => keptAttribute('class', name ?? ''))
    .filter(Boolean)
    .join(' ')

export function containerClass({ node: { type, style, items }, within }: Placed): string {
  if (!within.length) return ''
  if (type === 'row') return authoredClasses('row', style?.decoration_classes)
  const percent = parseInt(style?.width ?? '')
  const width = Number.isNaN(percent) ? '' : `col-${Math.round((12 * percent) / 100)}`
  if (items?.[0]?.type !== 'button') return authoredClasses(style?.decoration_classes, width)
  return authoredClasses(style?.decoration_classes, 'text-center q-mt-sm', style?.set_button === true ? width : '')
}
