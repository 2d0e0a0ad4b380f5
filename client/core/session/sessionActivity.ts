import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import type { SessionActivity } from '#common/account/session.ts'

const LAST_ACTIVITY_STORAGE_KEY = 'ririda:last-activity'
/** Until the server has told its own. */
export const DEFAULT_IDLE_LIMIT_MS = 24 * 3_600_000

/** When somebody last did something in any tab, or 0. */
export const readLastActivity = () => Number(deviceStorage.get(LAST_ACTIVITY_STORAGE_KEY)) || 0

/** Another tab may have seen a later one, which stays. */
export function writeLastActivity(time = Date.now()) {
  if (time > readLastActivity()) deviceStorage.set(LAST_ACTIVITY_STORAGE_KEY, String(time))
}

export const clearLastActivity = () => deviceStorage.remove(LAST_ACTIVITY_STORAGE_KEY)

export const isIdleExpired = (lastActivity: number, now: number, idleLimitMs: number) =>
  lastActivity > 0 && now - lastActivity >= idleLimitMs

export const lastActivityOf = (activity?: SessionActivity) => Date.parse(activity?.lastActivityAt ?? '') || 0

export const idleLimitFrom = (activity?: SessionActivity, fallback = DEFAULT_IDLE_LIMIT_MS) =>
  activity && activity.idleLimitMs > 0 ? activity.idleLimitMs : fallback
