import type { Media } from '@records/content/asset-content'
import { inject, provide, shallowRef, type InjectionKey, type ShallowRef } from 'vue'
import type { MediaKind } from './present-media'

/** For each kind, the one item whose panel is open: items are told apart by their media record. */
export type OpenPanels = Partial<Record<MediaKind, Media>>

const without = (open: OpenPanels, closed: (kind: string, item: Media) => boolean): OpenPanels =>
  Object.fromEntries(Object.entries(open).filter(([kind, item]) => !closed(kind, item)))

/** What is open after a press on one of an item's buttons. A video or a text wants the learner's whole attention. */
export function pressed(open: OpenPanels, kind: MediaKind, item: Media): OpenPanels {
  const wantsAll = kind === 'video' || kind === 'article'
  if (open[kind] === item) return without(open, (other, owner) => (wantsAll ? owner === item : other === kind))
  return { ...(wantsAll ? {} : open), [kind]: item }
}

const key: InjectionKey<ShallowRef<OpenPanels>> = Symbol('media panels')

/** Keeps which media of an exercise's items are open. `start` opens the first item's picture. */
export function provideMediaPanels() {
  const open = shallowRef<OpenPanels>({})
  provide(key, open)
  return {
    start(first: Media | undefined) {
      open.value = first?.image ? { image: first } : {}
    },
  }
}

export function useMediaPanels(): ShallowRef<OpenPanels> {
  const open = inject(key)
  if (!open) throw new Error('Nothing above this item calls provideMediaPanels()')
  return open
}
