import { useEffect } from 'react'
import type { Location } from 'react-router'
import { dedupeRequest } from '#client/core/http/dedupeRequest.ts'
import { request } from '#client/core/http/httpClient.ts'
import { rememberCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { findPageName } from '#client/core/navigation/pageRegistry.ts'
import { recentItemFromLocation, rememberRecentItem } from '#client/core/navigation/recentItems.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

/**
 * Which pages people use, so that a new device begins in the workspace where they are most. A page that is opened again
 * within the minute counts once: its address changes with every filter.
 */
const logUserInApp = (page: string) =>
  dedupeRequest(`visit:${getActiveWorkspaceId()}:${page}`, () => request('POST', '/app-logs', { page }), {
    cooldownMs: 60_000,
  })

/** Notes where a person has been. */
export function useVisits(location: Location, accountId: string) {
  useEffect(() => {
    const page = findPageName(location.pathname)
    if (!page && location.pathname !== '/') return
    const workspaceId = getActiveWorkspaceId()
    rememberCurrentApp(page, { accountId, workspaceId })
    if (page && workspaceId) logUserInApp(page).catch(() => {}) // nobody waits for it
    const item = recentItemFromLocation(location, page, workspaceId)
    if (item) rememberRecentItem(item)
  }, [location, accountId])
}
