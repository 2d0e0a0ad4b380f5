import { useEffect, useState } from 'react'
import { searchChatMessages } from '#client/chat/data.ts'
import type { searchChatMessages as search } from '#common/chat/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Whoever types goes on typing. */
const PATIENCE_MS = 200

interface Found {
  /** To what these belong. */
  key: string
  messages: RecordOf<'ChatMessage'>[]
  cursor: string | null
  error?: unknown
}

/** What fits in a conversation, as far as it is read. Nothing, as long as nobody has said what they look for. */
export function useMessageSearch(wanted: InputOf<typeof search>) {
  const key = JSON.stringify(wanted)
  const isWanted = !!(wanted.query?.trim() || wanted.sender || wanted.since)
  const [found, setFound] = useState<Found>()
  const [attempt, setAttempt] = useState(0)

  useEffect(() => {
    if (!isWanted) return
    let isLate = false
    const timer = setTimeout(async () => {
      const answer = await searchChatMessages(JSON.parse(key) as typeof wanted).then(
        ({ messages, nextCursor: cursor }) => ({ key, messages, cursor }),
        (error: unknown) => ({ key, messages: [], cursor: null, error }),
      )
      if (!isLate) setFound(answer)
    }, PATIENCE_MS)
    return () => {
      isLate = true
      clearTimeout(timer)
    }
  }, [key, isWanted, attempt])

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
    loadMore: async () => {
      if (!isCurrent || !found.cursor) return
      const { messages, nextCursor } = await searchChatMessages({ ...wanted, cursor: found.cursor })
      setFound(now => (now === found ? { ...now, messages: [...now.messages, ...messages], cursor: nextCursor } : now))
    },
  }
}
