import { useSyncExternalStore } from 'react'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { isStaleAssetError } from '#client/core/navigation/appUpdate.ts'

/**
 * A hook that begins to load a module when a component first asks for it, and answers undefined until it is there. Its
 * `preload` begins before that.
 */
export function createLateModule<Module>(load: () => Promise<Module>) {
  const listeners = new Set<() => void>()
  let module: Module | undefined
  let loading: Promise<void> | undefined

  async function begin() {
    try {
      module = await load()
      for (const listener of listeners) listener()
    } catch (error) {
      if (listeners.size && isStaleAssetError(error)) dispatchAppEvent('ririda:part-missing', error)
      loading = undefined // the next component that appears tries again, or the connection when it is back
      window.addEventListener('online', () => listeners.size && void preload(), { once: true })
    }
  }
  const preload = () => (loading ??= begin())

  function subscribe(listener: () => void) {
    listeners.add(listener)
    void preload()
    return () => void listeners.delete(listener)
  }
  return Object.assign(() => useSyncExternalStore(subscribe, () => module), { preload })
}
