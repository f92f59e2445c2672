/** Who asks for steps to be run. */
export type Caller = 'control' | 'button' | 'groupFooter' | 'hotspot' | 'mediaEnd'

/** What the steps of a caller may do besides showing, hiding and playing. */
export const CALLERS: Record<Caller, { turnsChats?: true; interrupts?: true; bringsCartoon?: true }> = {
  control: { turnsChats: true },
  button: { interrupts: true, bringsCartoon: true },
  groupFooter: { turnsChats: true, interrupts: true, bringsCartoon: true },
  hotspot: { turnsChats: true },
  mediaEnd: {},
}

interface Setting {
  answers: Caller[]
  /** Milliseconds until the opening sound is heard; without them it is not. */
  opensAfter?: number
  /** An author's trial: sounds play side by side, chats and cartoon rest, and the control button is always there. */
  isTrial?: true
}

export type Place = 'player' | 'slide' | 'preview' | 'previewSlide'

/** How one script runs, by where its page is shown. */
export const PLACES: Record<Place, Setting> = {
  player: { answers: ['control', 'button', 'groupFooter', 'hotspot', 'mediaEnd'], opensAfter: 4_000 },
  slide: { answers: ['button', 'groupFooter'], opensAfter: 1_500 },
  preview: { answers: ['control', 'button', 'groupFooter', 'hotspot'], opensAfter: 0, isTrial: true },
  previewSlide: { answers: ['control', 'button', 'groupFooter', 'hotspot'], isTrial: true },
}
