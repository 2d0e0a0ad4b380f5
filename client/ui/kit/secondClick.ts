/** As most systems reckon a double click: so soon after the first, and so near to it. */
const SOON_MS = 500
const NEAR_PX = 8

let lastPress: PointerEvent | undefined
let opener: PointerEvent | undefined
let isSecond = false

function follow(event: MouseEvent) {
  if (event.type === 'pointerdown') {
    isSecond =
      !!opener &&
      event.timeStamp - opener.timeStamp < SOON_MS &&
      Math.hypot(event.clientX - opener.clientX, event.clientY - opener.clientY) < NEAR_PX
    if (!isSecond) [lastPress, opener] = [event as PointerEvent, undefined]
  }
  const isByKey = event.type === 'click' && event.detail === 0
  if (!isSecond || isByKey) return
  event.preventDefault()
  event.stopImmediatePropagation()
}
for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click', 'dblclick'] as const)
  window.addEventListener(type, follow, { capture: true })
// Whoever types in between has gone on to something else.
window.addEventListener('keydown', () => (opener = undefined), { capture: true })

/**
 * Some people click everything twice. What the first click has just opened lies under the pointer: the second would close it
 * again, or press something in it that nobody has read. Call the answer when that has closed.
 */
export function passOverSecondClick() {
  const press = (opener = lastPress)
  return () => {
    if (opener === press) opener = undefined
  }
}
