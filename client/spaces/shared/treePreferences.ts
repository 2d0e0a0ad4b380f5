import { useSyncExternalStore } from 'react'
import {
  followPreferences,
  readFlags,
  readIds,
  readPreference,
  usePreference,
  writePreference,
} from '#client/core/device/usePreference.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

const EXPANDED_KEY = 'expandedSpaces'
const prefixOf = (accountId: string) => `ririda:workspace-tree:${accountId}:`

// What lies under the key of an account stays for its next sign-in: nothing else keeps it.
registerAccountCleanup(({ byChoice }) => byChoice && deviceStorage.remove(EXPANDED_KEY))

/** Whether a space or a folder shows what lies in it. */
export const useIsExpanded = (placeId: string) =>
  useSyncExternalStore(followPreferences, () => !!readPreference(EXPANDED_KEY, readFlags)[placeId])

export function togglePlace(placeId: string) {
  const now = readPreference(EXPANDED_KEY, readFlags)
  writePreference(EXPANDED_KEY, { ...now, [placeId]: !now[placeId] })
}

/** Opens places, so that what has just come into them can be seen. */
export const expandPlace = (...ids: (string | null | undefined)[]) =>
  writePreference(EXPANDED_KEY, {
    ...readPreference(EXPANDED_KEY, readFlags),
    ...Object.fromEntries(ids.filter(id => !!id).map(id => [id, true])),
  })

const isOpen = (stored: unknown) => stored !== 'closed'

/** Whether a workspace shows what lies in it. */
export function useIsWorkspaceOpen(workspaceId: string) {
  const [value, change] = usePreference(prefixOf(getAccountId()) + workspaceId, isOpen)
  return [value, () => change(now => (now ? 'closed' : 'open'))] as const
}

/** Spaces that stand before the others. */
export const usePinnedSpaces = (workspaceId: string) =>
  usePreference(`${prefixOf(getAccountId())}${workspaceId}:pinned-spaces`, readIds)

/** Spaces that the person does not want to see here. */
export const useHiddenSpaces = (workspaceId: string) =>
  usePreference(`${prefixOf(getAccountId())}${workspaceId}:hidden-spaces`, readIds)
