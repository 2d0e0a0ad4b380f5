import { useCallback, useSyncExternalStore } from 'react'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const listeners = new Set<() => void>()
const known = new Map<string, { text: string | null; value: unknown }>()

export function followPreferences(listener: () => void) {
  listeners.add(listener)
  window.addEventListener('storage', listener) // another tab has changed something
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}

/** What is stored under a key. As long as it stays the same, it is the same object. */
export function readPreference<Value>(key: string, read: (stored: unknown) => Value): Value {
  const text = deviceStorage.get(key)
  const last = known.get(key)
  if (last && last.text === text) return last.value as Value
  let stored: unknown
  try {
    stored = JSON.parse(text ?? 'null')
  } catch {
    stored = text // older versions kept plain texts
  }
  const value = read(stored)
  known.set(key, { text, value })
  return value
}

export function writePreference(key: string, value: unknown) {
  deviceStorage.set(key, JSON.stringify(value))
  for (const listener of listeners) listener()
}

/**
 * How somebody has arranged things for themselves on this device, such as which sections are open. All that show it follow,
 * also in other tabs. `read` makes a value of whatever is stored, or of null, and belongs to the key.
 */
export function usePreference<Value>(key: string, read: (stored: unknown) => Value) {
  const value = useSyncExternalStore(followPreferences, () => readPreference(key, read))
  const change = useCallback(
    (next: (now: Value) => unknown) => writePreference(key, next(readPreference(key, read))),
    [key, read],
  )
  return [value, change] as const
}

/** For lists of ids. */
export const readIds = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter(id => typeof id === 'string') : []

/** For what is on or off by its id. */
export const readFlags = (stored: unknown): Record<string, boolean> =>
  stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as Record<string, boolean>) : {}
