import { useEffect } from 'react'
import type { Location } from 'react-router'
import { rememberCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { findPageName } from '#client/core/navigation/pageRegistry.ts'
import { recentItemFromLocation, rememberRecentItem } from '#client/core/navigation/recentItems.ts'
import { appLogs } from '#client/core/services/appLogs.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

/** Notes where a person has been. */
export function useVisits(location: Location, accountId: string) {
  useEffect(() => {
    const page = findPageName(location.pathname)
    if (!page && location.pathname !== '/') return
    const workspaceId = getActiveWorkspaceId()
    rememberCurrentApp(page, { accountId, workspaceId })
    if (page && workspaceId) appLogs.logUserInApp(page).catch(() => {}) // nobody waits for it
    const item = recentItemFromLocation(location, page, workspaceId)
    if (item) rememberRecentItem(item)
  }, [location, accountId])
}
