import type { TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

type Patch = Partial<TaskViewPreferences>

const tried = new Map<string, Patch>()
const listeners = new Map<string, Set<() => void>>()

/** What people change in one place without keeping it, because they want to say themselves what is kept. It goes with the page. */
export const triedPreferences = {
  get: (key: string) => tried.get(key),
  set(key: string, patch: Patch | undefined) {
    if (patch) tried.set(key, patch)
    else tried.delete(key)
    for (const listener of listeners.get(key) ?? []) listener()
  },
  subscribe(key: string, listener: () => void) {
    const all = listeners.get(key) ?? new Set()
    listeners.set(key, all.add(listener))
    return () => {
      all.delete(listener)
      if (!all.size) tried.delete(key)
    }
  },
}
