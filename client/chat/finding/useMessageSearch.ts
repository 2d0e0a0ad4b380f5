import { useEffect, useState } from 'react'
import { openMessageWindow } from '#client/chat/conversation/messageWindows.ts'
import { searchChatMessages } from '#client/chat/data.ts'
import { type ConversationSearch, toFilterSet } from '#client/chat/finding/conversationSearch.ts'
import { searchLoadedChatMessages } from '#client/chat/finding/searchLoadedChatMessages.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import type { Conversation, searchChatMessages as search } from '#common/chat/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Message = RecordOf<'ChatMessage'>

/** Whoever types goes on typing. */
const PATIENCE_MS = 150

interface Found {
  /** To what these belong. */
  key: string
  messages: Message[]
  cursor: string | null
  error?: unknown
}

/** What fits in a conversation, as far as it is read. Nothing, as long as nobody has said what they look for. */
export function useMessageSearch({ id: channelId, workspace_id }: Conversation, { text, filters }: ConversationSearch) {
  const wanted: InputOf<typeof search> = { channelId, query: text.trim(), ...toFilterSet(filters, useTimeZone()) }
  const key = JSON.stringify(wanted)
  const isWanted = !!text.trim() || Object.values(filters).some(Boolean)
  const [found, setFound] = useState<Found>()
  const [attempt, setAttempt] = useState(0)

  useEffect(() => {
    if (!isWanted) return
    let isLate = false
    const timer = setTimeout(async () => {
      const input = JSON.parse(key) as typeof wanted
      const answer = await searchChatMessages({ ...input, __fresh: true }).then(
        ({ messages, nextCursor: cursor }) => ({ key, messages, cursor }),
        (error: unknown) => {
          const { messages } = openMessageWindow(channelId, workspace_id).getSnapshot()
          return { key, messages: searchLoadedChatMessages(messages, input), cursor: null, error }
        },
      )
      if (!isLate) setFound(answer)
    }, PATIENCE_MS)
    return () => {
      isLate = true
      clearTimeout(timer)
    }
  }, [key, isWanted, attempt, channelId, workspace_id])

  const hasFailed = !!found?.error
  useEffect(() => {
    if (!hasFailed) return
    const tryAgain = () => setAttempt(attempt => attempt + 1)
    window.addEventListener('ririda:realtime-connected', tryAgain)
    return () => window.removeEventListener('ririda:realtime-connected', tryAgain)
  }, [hasFailed])

  // What somebody deletes or changes meanwhile is not found as it was.
  useEffect(() => {
    const hear = async ({ detail: { entity, id, phase } }: WindowEventMap['ririda:entity-changed']) => {
      if (entity !== 'ChatMessage' || phase === 'optimistic' || !found?.messages.some(message => message.id === id))
        return
      const options = { requestWorkspaceId: workspace_id ?? undefined, projection: 'shown', fresh: true }
      const query = { id: id!, deleted_at: null }
      const now = await entityClient.filter('ChatMessage', query, '-created_date', 1, options).catch(() => undefined)
      if (!now) return
      setFound(
        found =>
          found && { ...found, messages: found.messages.flatMap(message => (message.id === id ? now : message)) },
      )
    }
    const listen = (event: WindowEventMap['ririda:entity-changed']) => void hear(event)
    window.addEventListener('ririda:entity-changed', listen)
    return () => window.removeEventListener('ririda:entity-changed', listen)
  }, [found, workspace_id])

  const isCurrent = found?.key === key
  return {
    isWanted,
    isLoading: isWanted && !isCurrent,
    // What was found before stays until there is something newer.
    messages: (isWanted && found?.messages) || [],
    error: isCurrent ? found.error : undefined,
    hasMore: isCurrent && !!found.cursor,
    retry: () => {
      setFound(undefined)
      setAttempt(attempt + 1)
    },
    /** Answers what it brings. */
    loadMore: async () => {
      if (!isCurrent || !found.cursor) return []
      const { messages, nextCursor } = await searchChatMessages({ ...wanted, cursor: found.cursor })
      setFound(now =>
        now?.cursor === found.cursor ? { ...now, messages: [...now.messages, ...messages], cursor: nextCursor } : now,
      )
      return messages
    },
  }
}
