import { useSyncExternalStore } from 'react'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { listRecentItems, RECENT_ITEMS_CHANGED_EVENT, type RecentItem } from '#client/core/navigation/recentItems.ts'

let known: RecentItem[] = []

/** The same list as long as it holds the same, so that nobody draws it again for nothing. */
function read(workspaceId: string) {
  const items = listRecentItems(workspaceId).filter(({ href }) => hasPage(href))
  if (JSON.stringify(items) !== JSON.stringify(known)) known = items
  return known
}

function subscribe(listener: () => void) {
  window.addEventListener(RECENT_ITEMS_CHANGED_EVENT, listener)
  return () => window.removeEventListener(RECENT_ITEMS_CHANGED_EVENT, listener)
}

/** What somebody has opened last in this workspace, on this device. */
export const useRecentItems = (workspaceId: string) => useSyncExternalStore(subscribe, () => read(workspaceId))
