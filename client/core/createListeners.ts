/**
 * Those who follow something that changes, as `useSyncExternalStore` wants it: `subscribe` adds one, and `tell` calls them all. What they
 * follow may `start` with the first of them. What that answers ends it after the last.
 */
export function createListeners(start?: () => () => void) {
  const listeners = new Set<() => void>()
  let stop: (() => void) | undefined
  return {
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      if (listeners.size === 1) stop = start?.()
      return () => {
        if (listeners.delete(listener) && !listeners.size) stop?.()
      }
    },
    tell: () => {
      for (const listener of listeners) listener()
    },
    isFollowed: () => listeners.size > 0,
  }
}
