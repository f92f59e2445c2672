/** Pixels that a press may slip before it is a drag. */
export const SLIP = 12

const isOfMouse = (event: Event) =>
  event instanceof MouseEvent && !/touch|pen/.test((event as PointerEvent).pointerType)

/** What fills a phone is dragged by its part of class "handle", and scrolled elsewhere. A mouse drags it anywhere. */
export const isScrolling = (event: Event) => !isOfMouse(event) && !(event.target as Element).closest('.handle')
