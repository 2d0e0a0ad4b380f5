import { useSyncExternalStore } from 'react'
import { isAboutThreads, replyThreads } from '#client/chat/shared/replyThreads.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { setShellCounts } from '#client/shell/shared/shellCounts.ts'

const GATHER_MS = 250

const none: ReadonlyMap<string, number> = new Map()
let unread = none
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout> | undefined

async function load() {
  const entry = await replyThreads.loadReplyThreads('@account', getAccountId()).catch(() => null)
  if (!entry) return // what was known stays until the next change
  setShellCounts({ replies: entry.data.unread_thread_count })
  const now = new Map<string, number>()
  for (const { is_unread, unread_count, channel } of entry.data.threads)
    if (is_unread) now.set(channel.id, (now.get(channel.id) ?? 0) + unread_count)
  if ([...now].join() !== [...unread].join()) show(now)
}

function show(next: typeof none) {
  unread = next
  for (const listener of listeners) listener()
}
registerAccountCleanup(() => {
  show(none)
  setShellCounts({ replies: 0 })
})

function loadSoon() {
  clearTimeout(timer)
  timer = setTimeout(() => void load(), GATHER_MS)
}

function hear({ detail }: WindowEventMap['ririda:entity-changed']) {
  if (isAboutThreads(detail)) loadSoon()
}

/** One reading for all rows. */
function subscribe(listener: () => void) {
  if (!listeners.size) {
    window.addEventListener('ririda:entity-changed', hear)
    loadSoon()
  }
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (!listeners.size) window.removeEventListener('ririda:entity-changed', hear)
  }
}

/** By conversation, how many new replies are in those threads of it in which the person takes part. */
export const useUnreadReplies = () => useSyncExternalStore(subscribe, () => unread)
