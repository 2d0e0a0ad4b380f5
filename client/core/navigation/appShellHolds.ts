const holds = new Set<symbol>()

/** What the page alone holds, such as a call, an upload or a draft, takes one: the page is then neither left nor loaded anew by itself. */
export function acquireAppShellHold() {
  const hold = Symbol('hold')
  holds.add(hold)
  return () => void holds.delete(hold)
}

export const isAppShellHeld = () => holds.size > 0
