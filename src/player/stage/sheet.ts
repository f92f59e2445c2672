import { onScopeDispose, watch, type Ref } from 'vue'

/**
 * How much larger than on a small screen everything may be: letters of 20 pixels grow up to 28. Where only that makes an
 * exercise whole, they shrink to 18.
 */
const SIZES = [1.4, 1.3, 1.2, 1.1, 1, 0.9]
const isLarge = matchMedia('(min-width: 1024px) and (min-height: 481px)')

/**
 * On a large screen an exercise grows until it fills its sheet, and not beyond: what is whole in sight stays so. It keeps
 * that size while its room does, whatever is opened or written in it. `own` is its part of the sheet.
 */
export function useSheet(own: Readonly<Ref<HTMLElement | null>>) {
  let fittedTo = ''

  function fit(sheet: HTMLElement, room: HTMLElement) {
    const fits = (size: number) => {
      sheet.style.setProperty('--sheet', `${size}`)
      return sheet.offsetHeight <= room.clientHeight
    }
    if (!isLarge.matches || !SIZES.some(fits)) sheet.style.removeProperty('--sheet')
  }

  const sizes = new ResizeObserver(() => {
    const sheet = own.value?.parentElement
    const room = sheet?.parentElement
    // The exercise's own code may still be on its way, and so may the pictures.
    if (!room || !own.value?.firstElementChild) return
    const roomSize = `${innerWidth} ${room.clientHeight}`
    if (roomSize === fittedTo) return
    fittedTo = roomSize
    fit(sheet, room)
    for (const picture of sheet.querySelectorAll('img'))
      if (!picture.complete) picture.addEventListener('load', () => fit(sheet, room), { once: true })
  })
  watch(
    own,
    (element) => {
      const room = element?.parentElement?.parentElement
      if (room) [element, room].forEach((part) => sizes.observe(part))
    },
    { flush: 'post' },
  )
  onScopeDispose(() => sizes.disconnect())
}
