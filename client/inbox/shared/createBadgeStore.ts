import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { isOwnTabEvent } from '#client/core/live/crossTabRelay.ts'
import type { ConversationBadge, News } from '#common/inbox/badges.ts'

export interface WorkspaceBadge {
  inbox: number
  /** Conversations with a red badge. */
  chat: number
}

/** What the badges of the application say. */
export interface Badges extends WorkspaceBadge {
  /** Only the conversations in which something is new. */
  conversations: Record<string, ConversationBadge | undefined>
  workspaces: Record<string, WorkspaceBadge | undefined>
}

const POLL_MS = 120_000
/** Between two readings, however much happens. */
const PAUSE_MS = 500
const HIDDEN_PAUSE_MS = 10_000

const nothing: News = { inbox: {}, conversations: {} }
const kinds = new Set<string>(['InboxItem', 'ChatChannel', 'ChatReadState', 'ChatNotificationPreference'])

const without = <Value>(record: Record<string, Value>, key: string) => {
  const { [key]: _, ...others } = record
  return others
}

/** What says the same as before stays the same object, so that its row need not be drawn again. */
const keepSame = <Badge>(badges: Record<string, Badge>, before: Record<string, Badge>) =>
  Object.fromEntries(
    Object.entries(badges).map(([id, badge]) => {
      const old = before[id]
      return [id, old && JSON.stringify(old) === JSON.stringify(badge) ? old : badge]
    }),
  )

function sum({ inbox, conversations }: News): Badges {
  const workspaces: Badges['workspaces'] = {}
  const count = (workspace: string | null, kind: keyof WorkspaceBadge) => {
    if (workspace) (workspaces[workspace] ??= { inbox: 0, chat: 0 })[kind]++
  }
  const red = Object.values(conversations).filter(({ tone }) => tone === 'danger')
  for (const workspace of Object.values(inbox)) count(workspace, 'inbox')
  for (const { workspace_id } of red) count(workspace_id, 'chat')
  return { inbox: Object.keys(inbox).length, chat: red.length, conversations, workspaces }
}

/** Keeps what is new for the person: one reading for all badges, for as long as any is shown. */
export function createBadgeStore(read: () => Promise<News>, tell: (badges: Badges) => unknown = () => {}) {
  let news = nothing
  let badges = sum(news)
  const listeners = new Set<() => void>()
  /** What the person has just read: it shows before the server knows it, and until it has answered after that. */
  const own = new Map<string, { apply: (news: News) => News; isSettled: boolean }>()

  function show() {
    const now = [...own.values()].reduce((news, { apply }) => apply(news), news)
    const { conversations, workspaces, ...counts } = sum(now)
    badges = {
      ...counts,
      conversations: keepSame(conversations, badges.conversations),
      workspaces: keepSame(workspaces, badges.workspaces),
    }
    tell(badges)
    for (const listener of listeners) listener()
  }

  let reading = false
  let isStale = false
  let isReady = true
  let epoch = 0

  async function refresh() {
    isStale = true
    if (reading || !isReady || !listeners.size) return
    reading = true
    isStale = false
    isReady = false
    const mine = epoch
    const settled = [...own].filter(([, { isSettled }]) => isSettled)
    try {
      const answer = await read()
      if (mine !== epoch) return
      news = answer
      for (const [id, change] of settled) if (own.get(id) === change) own.delete(id)
      show()
    } catch {
      // The numbers stay as they are until the next time.
    } finally {
      reading = false
      setTimeout(
        () => {
          isReady = true
          if (isStale) void refresh()
        },
        document.hidden ? HIDDEN_PAUSE_MS : PAUSE_MS,
      )
    }
  }

  function change(id: string, phase: string | undefined, apply: (news: News) => News) {
    if (phase === 'rollback' || phase === 'refresh') own.delete(id)
    else own.set(id, { apply, isSettled: phase !== 'optimistic' })
    show()
  }

  const isRead = (record: object | null) => !!record && 'status' in record && record.status !== 'UNREAD'

  function follow({ entity, id, phase, action, record }: EntityChangeEvent) {
    if (!kinds.has(entity)) return
    if (entity === 'InboxItem' && id && phase && (action === 'deleted' || isRead(record)))
      change(`item ${id}`, phase, news => ({ ...news, inbox: without(news.inbox, id) }))
    if (phase !== 'optimistic') void refresh()
  }

  function start() {
    const connections = new AbortController()
    const { signal } = connections
    const whenVisible = () => void (document.hidden || refresh())
    window.addEventListener(
      'ririda:entity-changed',
      event => {
        // What another tab only expects might never be settled here: that tab may be closed before.
        if (event.detail.phase !== 'optimistic' || isOwnTabEvent(event)) follow(event.detail)
      },
      { signal },
    )
    window.addEventListener(
      'ririda:chat-channels-changed',
      event => {
        const { action, channelId, phase } = event.detail
        if (action !== 'mark_read' || !channelId || (phase === 'optimistic' && !isOwnTabEvent(event))) return
        change(`channel ${channelId}`, phase, ({ inbox, conversations }) => ({
          inbox,
          conversations: without(conversations, channelId),
        }))
        if (phase !== 'optimistic') void refresh()
      },
      { signal },
    )
    window.addEventListener('ririda:realtime-connected', refresh, { signal })
    window.addEventListener('ririda:notification-received', refresh, { signal })
    window.addEventListener('workspace-access-changed', refresh, { signal })
    window.addEventListener('focus', whenVisible, { signal })
    window.addEventListener('online', whenVisible, { signal })
    document.addEventListener('visibilitychange', whenVisible, { signal })
    const timer = setInterval(whenVisible, POLL_MS)
    void refresh()
    return () => {
      connections.abort()
      clearInterval(timer)
    }
  }
  let stop = () => {}

  return {
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      if (listeners.size === 1) stop = start()
      return () => {
        listeners.delete(listener)
        if (!listeners.size) stop()
      }
    },
    getSnapshot: () => badges,

    /** Forgets what was new for somebody who has left. */
    clear: () => {
      epoch++
      news = nothing
      own.clear()
      show()
      void refresh()
    },
  }
}
