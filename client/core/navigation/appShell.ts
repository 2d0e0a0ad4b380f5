import { isWorkspaceOrTasksOrigin } from '#client/core/navigation/appAddresses.ts'
import { isAppShellHeld } from '#client/core/navigation/appShellHolds.ts'
import type { PageLocation } from '#client/core/navigation/productHosts.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'

// A tab stays where it is while leaving the page would end something, or when the person has chosen to stay.

const AFFINITY_KEY = 'ririda:app-shell-origin-affinity:v1'
const AFFINITY_MS = 12 * 3_600_000

/** The person has followed a link that stays inside this frame. */
export const markAppShellAffinity = (now = Date.now()) => tabStorage.set(AFFINITY_KEY, String(now))

export function hasAppShellAffinity(now = Date.now(), location: PageLocation = window.location) {
  if (isAppShellHeld()) return true
  if (!isWorkspaceOrTasksOrigin(location)) return false
  const at = Number(tabStorage.get(AFFINITY_KEY))
  if (!(at > 0)) return false
  if (now - at <= AFFINITY_MS) return true
  tabStorage.remove(AFFINITY_KEY)
  return false
}
