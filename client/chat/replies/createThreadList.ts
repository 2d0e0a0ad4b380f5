import { REPLY_THREADS_AT_ONCE } from '#client/chat/createReplyThreadCache.ts'
import { markReplyThreadRead } from '#client/chat/data.ts'
import { isAboutThreads, replyThreads } from '#client/chat/replyThreads.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import type { ReplyThread } from '#common/chat/functions.ts'

/** The threads in which the person takes part, for one visit to their page. */
export function createThreadList() {
  /** What was unread when they came, or since. It keeps its place while they read it. */
  const news = new Set<string>()
  let limit = REPLY_THREADS_AT_ONCE
  const live = createLiveAnswer(async () => {
    const entry = await replyThreads.loadReplyThreads('@account', getAccountId(), { limit })
    const threads = entry?.data.threads.filter(({ replies }) => replies.length) ?? []
    for (const { root, is_unread } of threads) if (is_unread) news.add(root.id)
    return {
      unread: threads.filter(({ root }) => news.has(root.id)),
      read: threads.filter(({ root }) => !news.has(root.id)),
      hasMore: !!entry?.data.has_more,
      limit: entry?.limit ?? limit,
    }
  }, isAboutThreads)

  /** Also tells of what happens in other workspaces. */
  function refresh() {
    if (document.hidden) return
    replyThreads.invalidate()
    live.reload()
  }
  return {
    getSnapshot: live.getSnapshot,
    reload: live.reload,
    /** Reads on in those that hold nothing unread. */
    loadMore: () => {
      const { answer } = live.getSnapshot()
      if (!answer?.hasMore || answer.limit < limit) return
      limit += REPLY_THREADS_AT_ONCE
      live.reload()
    },
    subscribe: (listener: () => void) => {
      const stop = live.subscribe(listener)
      const names = ['focus', 'ririda:notification-received'] as const
      for (const name of names) window.addEventListener(name, refresh)
      return () => {
        stop()
        for (const name of names) window.removeEventListener(name, refresh)
      }
    },
    async setReplyThreadRead({ root: { id }, replies }: ReplyThread, isRead: boolean) {
      await markReplyThreadRead({
        source_type: 'chat',
        root_message_id: id,
        lastReadMessageId: replies.at(-1)?.id,
        unread: !isRead,
      })
      if (isRead) news.delete(id)
      refresh()
    },
  }
}
