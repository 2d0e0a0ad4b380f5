import { useMemo, useSyncExternalStore } from 'react'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { createPresenceReader } from '#client/ui/people/presence.ts'
import { normalizeEmails } from '#common/access/principals.ts'

interface PresenceOptions {
  /** Asks only there, and not in all workspaces of the person. */
  workspaceId?: string
  emails?: readonly string[]
  currentUserEmail?: string
  enabled?: boolean
  refreshIntervalMs?: number
}

const split = (text: string) => text.split('|').filter(Boolean)

/** Who of these people is here now, by address. */
export function useUserPresence({
  workspaceId,
  emails = [],
  currentUserEmail = '',
  enabled = true,
  refreshIntervalMs = 60_000,
}: PresenceOptions) {
  const { workspaces = [] } = useShellContext() ?? {}
  // The same people in another order are the same question.
  const places = (workspaceId ? [workspaceId] : workspaces.map(({ id }) => id)).sort().join('|')
  const people = normalizeEmails(emails).sort().join('|')
  const asking = enabled ? currentUserEmail : null
  const { subscribe, getSnapshot, refresh } = useMemo(
    () => createPresenceReader(asking === null ? [] : split(places), split(people), refreshIntervalMs),
    [asking, places, people, refreshIntervalMs],
  )
  return { presence: useSyncExternalStore(subscribe, getSnapshot), refresh }
}
