/*
 * Checks how `layOut` nests listed nodes into a page, and how `containerClass` turns their
 * authored styles into class names. The first table puts nodes below a root with the id 1 and
 * compares what stands in it as a short outline. The second uses the same container as root and as
 * its child, as only the child may take classes.
 */
import type { IltNode } from '@records/content/ilt-page'
import { expect, test, vi } from 'vitest'
import { containerClass, layOut, type Placed } from './layout'

vi.mock('@/api/server-client', () => ({ app: {}, mediaBaseUrl: () => '' }))

const node = (self: number, parent: number | null, more: IltNode = {}): IltNode => ({
  myId: { self, parent },
  type: 'cell',
  ...more,
})
/**
 * A text 4 inside container 2 reads "container2(text4)"; siblings are parted by a space.
 */
const outline = (placed: Placed[]): string =>
  placed.map(({ block, id, children }) => `${block}${id}${children.length ? `(${outline(children)})` : ''}`).join(' ')
const text = (self: number, parent: number, source = 'Hello') => node(self, parent, { type: 'text', source })

// In the first row node 3 lists text 4, but the text names 2 as its parent, and so lands there.
test.each<[string, IltNode[], string]>([
  [
    'a block stands where its parent id says',
    [node(2, 1), node(3, 1, { items: [text(4, 2)] })],
    'container2(text4) container3',
  ],
  ['a parent that comes later, or never, shows nothing', [text(2, 3), text(4, 9), node(3, 1)], 'container3'],
  ['a node without type hides all below it', [node(2, 1, { type: undefined, items: [text(3, 1)] })], ''],
  [
    'an empty text needs a mime',
    [text(2, 1, ''), node(3, 1, { mime: 'lxlist', items: [text(4, 3, '')] })],
    'container3(listItem4)',
  ],
  [
    'a mime for pictures leaves texts plain',
    [node(2, 1, { mime: 'lxiconimage', items: [text(3, 2)] })],
    'container2(text3)',
  ],
  [
    'the class activity stands beside its cell',
    [node(2, 1, { mime: 'lxclassactivity', items: [] })],
    'container2 classActivity',
  ],
])('%s', (_name, items, expected) => {
  expect(outline(layOut([node(1, null, { items })]).top[0]?.children ?? [])).toBe(expected)
})

const button = [node(3, 2, { type: 'button' })]
test.each<[IltNode, string]>([
  [{ style: { width: '33.33%' } }, 'col-4'],
  [{ style: { width: '60%', decoration_classes: ['m-t-5', 'fullscreen'] } }, 'm-t-5 col-7'],
  [{ style: { width: '4.9%' } }, 'col-0'],
  [{ style: null }, ''],
  [{ type: 'row', style: { width: '50%', decoration_classes: ['steps'] } }, 'row steps'],
  [{ items: button, style: { width: '50%' } }, 'text-center q-mt-sm'],
  [{ items: button, style: { width: '50%', set_button: true } }, 'text-center q-mt-sm col-6'],
])('the container %j has the class "%s", and none at the top', (container, expected) => {
  const { all } = layOut([node(1, null, { ...container, items: [node(2, 1, container)] })])
  expect(all.slice(0, 2).map(containerClass)).toEqual(['', expected])
})
