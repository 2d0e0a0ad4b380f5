/** Lets a finger push an element out to either side. Answers how to stop. */
export function followSwipe(element: HTMLElement, onAway: () => void) {
  const following = new AbortController()
  const { signal } = following
  let start: number | null = null
  let distance = 0
  const move = (to: number) => {
    distance = to
    element.style.translate = to ? `${to}px` : ''
    element.style.opacity = to ? String(1 - Math.min(Math.abs(to) / 240, 0.8)) : ''
  }
  element.addEventListener('pointerdown', event => event.pointerType === 'touch' && (start = event.clientX), { signal })
  element.addEventListener('pointermove', event => start !== null && move(event.clientX - start), { signal })
  for (const type of ['pointerup', 'pointercancel'])
    element.addEventListener(
      type,
      () => {
        start = null
        if (type === 'pointerup' && Math.abs(distance) > 72) onAway()
        else move(0)
      },
      { signal },
    )
  return () => following.abort()
}
