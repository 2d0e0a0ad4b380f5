/** The first of these, which stand below one another, that reaches below a line. Within a block it is one of those in there. */
export function firstBelow(elements: HTMLCollection, line: number): Element | undefined {
  let [start, end] = [0, elements.length]
  while (start < end) {
    const middle = (start + end) >> 1
    if (elements[middle]!.getBoundingClientRect().bottom > line) end = middle
    else start = middle + 1
  }
  const found = elements[start]
  return (found?.matches('.chat-known, .chat-blocks, .chat-block') && firstBelow(found.children, line)) || found
}

interface Held {
  element: Element
  /** Its distance from the top of the stream. */
  offset: number
  /** The person came for it. It goes there as soon as there is room, unless they look around themselves. */
  isTarget?: boolean
}

const SETTLED_MS = 150

const moves = ['wheel', 'touchmove', 'pointerdown', 'keydown'] as const

/**
 * Keeps what somebody reads where it is, whatever is added above and below, and however high it turns out to be. The stream
 * begins at its end (column-reverse), so that it stays there by itself.
 */
export function holdPlace(stream: HTMLElement) {
  const content = stream.firstElementChild as HTMLElement
  let held: Held | undefined
  const offsetOf = (element: Element) => element.getBoundingClientRect().top - stream.getBoundingClientRect().top

  function note() {
    if (held?.isTarget) return
    const isAtEnd = stream.scrollTop > -2
    const element = isAtEnd ? undefined : firstBelow(content.children, stream.getBoundingClientRect().top)
    held = element && { element, offset: offsetOf(element) }
  }
  function restore() {
    const shift = held?.element.isConnected ? offsetOf(held.element) - held.offset : 0
    // To set the place, even to where it is, sends a turning wheel astray.
    if (Math.abs(shift) >= 1) stream.scrollTop += shift
    note()
  }
  function release() {
    if (!held?.isTarget) return // to look for it again has the browser lay out the page
    held = undefined
    note()
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  let frame = 0
  /**
   * A page that grows while the wheel turns leaps: the browser goes on to where it wanted to be before. So there is room for
   * what may arrive, and it changes only while nobody scrolls. A busy page hears late that somebody does, but always before it
   * draws: so it changes just then.
   */
  function makeRoom() {
    stopWaiting()
    const room = content.querySelector<HTMLElement>(':scope > .chat-room')
    if (!room) return void (content.style.height = '')
    const wanted = Number(room.dataset.height)
    if (room.offsetHeight >= wanted / 2 && room.offsetHeight <= wanted + 1) return
    const known = content.getBoundingClientRect().bottom - room.getBoundingClientRect().bottom
    content.style.height = `${known + wanted}px`
    // From now on, what grows takes from the room, and the whole stays as high as it is.
    for (const part of content.children) if (part !== room) observer.observe(part)
  }
  function makeRoomSoon() {
    stopWaiting()
    timer = setTimeout(() => (frame = requestAnimationFrame(makeRoom)), SETTLED_MS)
  }
  function stopWaiting() {
    clearTimeout(timer)
    cancelAnimationFrame(frame)
    timer = undefined
  }

  const observer = new ResizeObserver(() => {
    restore()
    if (!timer) makeRoomSoon()
  })
  observer.observe(content)
  for (const hear of [note, makeRoomSoon]) stream.addEventListener('scroll', hear, { passive: true })
  for (const move of moves) stream.addEventListener(move, release, { passive: true })
  // A dialog lets only those scroll in it that it takes to have room, and it knows none that begins at its end.
  const keep = (event: Event) => event.stopPropagation()
  for (const move of ['wheel', 'touchmove']) stream.addEventListener(move, keep, { passive: true })

  return {
    /** Brings something into view. */
    show(element: Element, offset: number) {
      held = { element, offset, isTarget: true }
      restore()
    },
    /**
     * Whoever reads at the end stays there when somebody writes on: what they came for is read by then. Not if so much comes at
     * once that they would lose it from sight. The line above what is new may leave, but not so far.
     */
    stayAtEnd() {
      const least = held?.element.matches('.chat-new-line') ? -stream.clientHeight / 2 : 0
      if (stream.scrollTop > -2 && held && offsetOf(held.element) > least) release()
    },
    toEnd() {
      held = undefined
      stream.scrollTop = 0
    },
    stop: () => {
      observer.disconnect()
      stopWaiting()
      for (const hear of [note, makeRoomSoon]) stream.removeEventListener('scroll', hear)
      for (const move of moves) stream.removeEventListener(move, release)
      for (const move of ['wheel', 'touchmove']) stream.removeEventListener(move, keep)
    },
  }
}
