/** Those who follow something that changes, as `useSyncExternalStore` wants it: `subscribe` adds one, and `tell` calls them all. */
export function createListeners() {
  const listeners = new Set<() => void>()
  return {
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    tell() {
      for (const listener of listeners) listener()
    },
  }
}
