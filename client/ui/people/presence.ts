import { createListeners } from '#client/core/createListeners.ts'
import { getUserPresence } from '#client/ui/people/data.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { PresenceEntry } from '#common/people/functions.ts'
import { MOST_PRESENT } from '#common/people/presence.ts'

export type PresenceMap = Readonly<Record<string, PresenceEntry>>

/** For so long an answer stands in for a server that can not be reached. Then nobody is known to be here. */
export const PRESENCE_STALE_MS = 65_000

const nobody: PresenceMap = {}

const timeOf = ({ lastSeenAt }: PresenceEntry) => Date.parse(lastSeenAt ?? '')

/** Somebody can be in several of the workspaces: what was seen last holds, and what only one of them knows, such as their leave. */
export function mergePresence(answers: readonly PresenceMap[]): PresenceMap {
  const merged: Record<string, PresenceEntry> = {}
  for (const [address, entry] of answers.flatMap(answer => Object.entries(answer))) {
    const email = normalizeEmail(address)
    const kept = merged[email]
    const isNewer = !kept || !timeOf(kept) || timeOf(entry) >= timeOf(kept)
    if (email) merged[email] = isNewer ? { ...kept, ...entry } : { ...entry, ...kept }
  }
  return merged
}

/** Asks who of these people is here, for as long as somebody wants to know and looks at the page. */
export function createPresenceReader(
  workspaceIds: readonly string[],
  emails: readonly string[],
  intervalMs: number,
  read = async (workspaceId: string, userIds: string) =>
    (await getUserPresence({ workspaceId, userIds })).presence as PresenceMap,
) {
  const { subscribe, tell } = createListeners(start)
  let presence = nobody
  let readAt = 0
  let newest = 0

  function show(next: PresenceMap) {
    presence = next
    tell()
  }

  async function refresh() {
    if (workspaceIds.length === 0 || emails.length === 0) return
    const number = ++newest
    try {
      const groups = Array.from({ length: Math.ceil(emails.length / MOST_PRESENT) }, (_, at) =>
        emails.slice(at * MOST_PRESENT, (at + 1) * MOST_PRESENT).join(),
      )
      const answers = await Promise.all(workspaceIds.flatMap(id => groups.map(group => read(id, group))))
      if (number !== newest) return
      readAt = Date.now()
      show(mergePresence(answers))
    } catch (error) {
      const isStale = Date.now() - readAt > PRESENCE_STALE_MS
      if (number === newest && isStale && Object.values(presence).some(({ isOnline }) => isOnline))
        show(
          Object.fromEntries(Object.entries(presence).map(([email, entry]) => [email, { ...entry, isOnline: false }])),
        )
      throw error
    }
  }

  function start() {
    const look = () => {
      if (!document.hidden) refresh().catch(() => {}) // the next time may be better
    }
    const timer = setInterval(look, intervalMs)
    const watching = new AbortController()
    const { signal } = watching
    window.addEventListener('focus', look, { signal })
    window.addEventListener('online', look, { signal })
    document.addEventListener('visibilitychange', look, { signal })
    look()
    return () => {
      newest++
      clearInterval(timer)
      watching.abort()
    }
  }

  return {
    refresh,
    getSnapshot: () => presence,
    subscribe,
  }
}

/** What to say of somebody: whoever looks at the page, or is in a call, is here. */
export const resolvePresenceStatus = (
  entry: PresenceEntry | null | undefined,
  { isCurrentUser = false, isLive = false }: { isCurrentUser?: boolean; isLive?: boolean } = {},
) => ({
  isOnline: isCurrentUser || isLive || !!entry?.isOnline,
  isLive,
  lastSeenAt: entry?.lastSeenAt ?? null,
  leave: entry?.leave,
  availability: entry?.availability,
})

/** What the dot beside a person says. Who is on leave need not be here, even with a page open. */
export const presenceMark = ({ isOnline, leave }: Partial<Pick<PresenceEntry, 'isOnline' | 'leave'>> = {}) =>
  leave ? 'leave' : isOnline ? 'online' : 'offline'
