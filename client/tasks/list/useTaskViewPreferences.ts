import { useCallback, useMemo, useSyncExternalStore } from 'react'
import { readPreference, usePreference } from '#client/core/device/usePreference.ts'
import { authService } from '#client/core/session/authService.ts'
import { getAccountId, readCachedUser } from '#client/core/session/sessionUser.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { triedPreferences } from '#client/tasks/list/triedPreferences.ts'
import {
  mergeViewPreferences,
  normalizeViewPreferences,
  type TaskViewPreferences,
  type ViewPreferenceMap,
} from '#common/tasks/viewPreferences.ts'

const keyOf = (accountId: string) => `ririda.taskViewPreferences.v1:${accountId}`
const readMap = (stored: unknown) => mergeViewPreferences(stored, null)

/** People try one thing after another. What they come to is saved. */
const SAVE_AFTER_MS = 250
const timers = new Map<string, ReturnType<typeof setTimeout>>()
/** What the server has by now, beside what it said when the person came. */
const saved = new Map<string, ViewPreferenceMap>()

function saveSoon(accountId: string) {
  clearTimeout(timers.get(accountId))
  timers.set(
    accountId,
    setTimeout(() => void save(accountId), SAVE_AFTER_MS),
  )
}

/** Sends what is newer here, also from earlier, when the server could not be reached. */
async function save(accountId: string) {
  if (accountId !== getAccountId()) return // somebody else has signed in meanwhile
  const held = { ...readCachedUser()?.task_view_preferences, ...saved.get(accountId) } as ViewPreferenceMap
  const isNews = ([scope, now]: [string, unknown]) =>
    normalizeViewPreferences(now).updatedAt > normalizeViewPreferences(held[scope]).updatedAt
  const news = Object.fromEntries(Object.entries(readPreference(keyOf(accountId), readMap)).filter(isNews))
  try {
    await authService.updatePreferences({ task_view_preferences: news })
    saved.set(accountId, { ...saved.get(accountId), ...news })
  } catch {
    // They stay on this device, and go along with the next change.
  }
}

const none: Partial<TaskViewPreferences> = {}

function withDefaults(stored: ViewPreferenceMap[string] | undefined, defaults: Partial<TaskViewPreferences>) {
  const isNewer = normalizeViewPreferences(stored).updatedAt >= (defaults.updatedAt ?? 0)
  return normalizeViewPreferences(isNewer ? { ...defaults, ...stored } : { ...stored, ...defaults })
}

/**
 * How the signed-in person looks at tasks in one place, on this device and on their others. Places have names, such as
 * "list:" with the id of a list. The `defaults` hold where the person has changed nothing since they were new, but for what is
 * theirs alone.
 */
export function useTaskViewPreferences(scope: string, defaults = none) {
  const { user } = useAuth()
  const accountId = getAccountId()
  const [device, change] = usePreference(keyOf(accountId), readMap)
  const account = user?.task_view_preferences
  const stored = useMemo(() => mergeViewPreferences(device, account)[scope], [device, account, scope])
  const key = `${accountId} ${scope}`
  const follow = useCallback((listener: () => void) => triedPreferences.subscribe(key, listener), [key])
  const tried = useSyncExternalStore(follow, () => triedPreferences.get(key))
  const preferences = useMemo(() => ({ ...withDefaults(stored, defaults), ...tried }), [stored, defaults, tried])

  /** What is stored at once, unless the person wants to say when. A change of that itself stores the rest too. */
  function update(change: Partial<TaskViewPreferences>) {
    const patch = { ...tried, ...change }
    const isKept = preferences.autoSave || 'autoSave' in change
    triedPreferences.set(key, isKept ? undefined : patch)
    if (isKept) store(patch)
  }
  function store(patch: Partial<TaskViewPreferences>) {
    change(now => {
      const all = mergeViewPreferences(now, account)
      const current = withDefaults(all[scope], defaults)
      // Later than the defaults, even if this device is behind the server's time.
      const updatedAt = Math.max(Date.now(), (defaults.updatedAt ?? 0) + 1)
      return { ...all, [scope]: { ...current, ...patch, updatedAt } }
    })
    saveSoon(accountId)
  }
  return [preferences, update] as const
}
