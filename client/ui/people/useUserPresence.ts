import { useMemo, useSyncExternalStore } from 'react'
import { createPresenceReader } from '#client/ui/people/presence.ts'
import { normalizeEmails } from '#common/access/principals.ts'

interface PresenceOptions {
  workspaceId?: string
  /** Asks in several workspaces, if not in one. */
  workspaceIds?: readonly string[]
  emails?: readonly string[]
  currentUserEmail?: string
  enabled?: boolean
  refreshIntervalMs?: number
}

const split = (text: string) => text.split('|').filter(Boolean)

/** Who of these people is here now, by address. */
export function useUserPresence({
  workspaceId,
  workspaceIds = [],
  emails = [],
  currentUserEmail = '',
  enabled = true,
  refreshIntervalMs = 60_000,
}: PresenceOptions) {
  // The same people in another order are the same question.
  const places = [...new Set(workspaceId ? [workspaceId] : workspaceIds)].sort().join('|')
  const people = normalizeEmails(emails).sort().join('|')
  const asking = enabled ? currentUserEmail : null
  const { subscribe, getSnapshot, refresh } = useMemo(
    () => createPresenceReader(asking === null ? [] : split(places), split(people), refreshIntervalMs),
    [asking, places, people, refreshIntervalMs],
  )
  return { presence: useSyncExternalStore(subscribe, getSnapshot), refresh }
}
