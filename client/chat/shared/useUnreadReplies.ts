import { useSyncExternalStore } from 'react'
import type { ReplyThreadCacheEntry } from '#client/chat/createReplyThreadCache.ts'
import { isAboutThreads, replyCounts } from '#client/chat/replyThreads.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { isToReadAgain } from '#client/core/data/changes.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { setShellCounts } from '#client/ui/frame/shellCounts.ts'

const GATHER_MS = 250
/** The server tells nothing of threads in other workspaces. */
const REFRESH_MS = 60_000

const none: ReadonlyMap<string, number> = new Map()
let unread = none
let threads: readonly string[] = []
/** One reading for all rows. */
const { subscribe, tell } = createListeners(start)

/** The sidebar has no use for notifications before something was read. */
async function dismiss(channelIds: string[]) {
  const { dismissNotifications } = await import('#client/core/notifications/notifications.ts')
  await dismissNotifications({ channelIds })
}

function take({ data }: ReplyThreadCacheEntry) {
  setShellCounts({ replies: data.unread_thread_count })
  const open = data.threads.flatMap(({ is_unread, root }) => (is_unread ? root.id : []))
  const read = threads.filter(id => !open.includes(id))
  threads = open
  if (read.length) void dismiss(read).catch(() => {})
  const now = new Map<string, number>()
  for (const { is_unread, unread_count, channel } of data.threads)
    if (is_unread) now.set(channel.id, (now.get(channel.id) ?? 0) + unread_count)
  if ([...now].join() !== [...unread].join()) show(now)
}

function show(next: typeof none) {
  unread = next
  tell()
}
registerAccountCleanup(() => {
  show(none)
  threads = []
  setShellCounts({ replies: 0 })
})

/** What fails is tried again with the next occasion. Until then, what was known stays. */
const load = () => void replyCounts.loadReplyThreads('@account', getAccountId()).catch(() => {})

function start() {
  const watching = new AbortController()
  const { signal } = watching
  let timer: ReturnType<typeof setTimeout> | undefined
  function loadSoon() {
    clearTimeout(timer)
    timer = setTimeout(load, GATHER_MS)
  }
  const loadIfSeen = () => document.hidden || loadSoon()
  const stop = replyCounts.subscribeReplyThreads(take)
  window.addEventListener('ririda:entity-changed', ({ detail }) => isAboutThreads(detail) && loadSoon(), { signal })
  window.addEventListener('ririda:realtime-connected', ({ detail }) => isToReadAgain(detail) && loadSoon(), { signal })
  for (const name of ['focus', 'online', 'ririda:notification-received'] as const)
    window.addEventListener(name, loadIfSeen, { signal })
  document.addEventListener('visibilitychange', loadIfSeen, { signal })
  const refreshing = setInterval(loadIfSeen, REFRESH_MS)
  loadSoon()
  return () => {
    watching.abort()
    clearTimeout(timer)
    clearInterval(refreshing)
    stop()
  }
}

/** By conversation, how many new replies are in those threads of it in which the person takes part. */
export const useUnreadReplies = () => useSyncExternalStore(subscribe, () => unread)
