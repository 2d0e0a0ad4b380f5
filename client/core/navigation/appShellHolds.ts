const holds = new Set<symbol>()

/** A call or an upload takes one for as long as it runs: the page is then neither left nor loaded anew by itself. */
export function acquireAppShellHold() {
  const hold = Symbol('hold')
  holds.add(hold)
  return () => void holds.delete(hold)
}

export const isCallOrUploadRunning = () => holds.size > 0
