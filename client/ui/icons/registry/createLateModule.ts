import { useSyncExternalStore } from 'react'

/** A hook that begins to load a module when a component first asks for it, and answers undefined until it is there. */
export function createLateModule<Module>(load: () => Promise<Module>) {
  const listeners = new Set<() => void>()
  let module: Module | undefined
  let loading = false

  async function begin() {
    loading = true
    try {
      module = await load()
      for (const listener of listeners) listener()
    } catch {
      loading = false // the next component that appears tries again
    }
  }

  function subscribe(listener: () => void) {
    listeners.add(listener)
    if (!loading) void begin()
    return () => void listeners.delete(listener)
  }
  return () => useSyncExternalStore(subscribe, () => module)
}
