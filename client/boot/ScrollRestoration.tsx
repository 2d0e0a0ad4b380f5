import { useEffect, useLayoutEffect } from 'react'
import { type Location, useLocation } from 'react-router'
import { rememberCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { findPageName } from '#client/core/navigation/pageRegistry.ts'
import { recentItemFromLocation, rememberRecentItem } from '#client/core/navigation/recentItems.ts'
import { appLogs } from '#client/core/services/appLogs.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

const regions = '.ririda-app-content, .ririda-quiet-scroll:not([data-preserve-navigation-scroll])'

function scrollToStart() {
  window.scrollTo(0, 0)
  for (const region of document.querySelectorAll(regions)) region.scrollTop = 0
}

/** Lets every page begin at its top, and notes where a signed-in person has been. */
export function ScrollRestoration() {
  const location = useLocation()
  // A task that opens over a page leaves that page where it is.
  const { taskModalBackground: background } = (location.state ?? {}) as { taskModalBackground?: Location }
  const { pathname, search, hash } = background ?? location
  const { user } = useAuth()
  const accountId = user?.id ?? ''

  useEffect(() => {
    const before = window.history.scrollRestoration
    window.history.scrollRestoration = 'manual'
    return () => void (window.history.scrollRestoration = before)
  }, [])

  useLayoutEffect(() => {
    if (hash) return // the browser goes to the anchor
    scrollToStart()
    const frame = requestAnimationFrame(scrollToStart) // once more when the new page has its height
    return () => cancelAnimationFrame(frame)
  }, [pathname, search, hash])

  useEffect(() => {
    const page = findPageName(location.pathname)
    if (!accountId || (!page && location.pathname !== '/')) return
    const workspaceId = getActiveWorkspaceId()
    rememberCurrentApp(page, { accountId, workspaceId })
    if (page && workspaceId) appLogs.logUserInApp(page).catch(() => {}) // nobody waits for it
    const item = recentItemFromLocation(location, page, workspaceId)
    if (item) rememberRecentItem(item)
  }, [location, accountId])

  return null
}
