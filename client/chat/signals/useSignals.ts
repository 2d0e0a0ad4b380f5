import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { getChatMessageReceipts } from '#client/chat/data.ts'
import { createReceipts } from '#client/chat/signals/createReceipts.ts'
import { createTypingPresence, type SignalSocket } from '#client/chat/signals/createTypingPresence.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { CHAT_SIGNALS } from '#common/chat/signals.ts'

/** Whoever leaves a conversation mostly opens another within this time, over the same connection. */
const NEXT_MS = 10_000

/** What the others do right now in a conversation, or in the thread under one of its messages, while the person has it open. */
export function useSignals(
  { id: channelId, workspace_id, saved_messages }: Pick<Conversation, 'id' | 'workspace_id' | 'saved_messages'>,
  threadId = '',
) {
  const email = useAuth().user?.email ?? ''
  const isAlone = !!saved_messages
  const signals = useMemo(() => {
    const receipts = createReceipts(
      () => getChatMessageReceipts({ channelId, parentMessageId: threadId || undefined, __fresh: true }),
      isAlone ? { seen: {}, recipientCount: 0 } : undefined,
    )
    const place = { workspaceId: workspace_id ?? undefined, channelId, threadId }
    const typing = createTypingPresence({
      ...place,
      email,
      onReceipt: receipts.move,
      onReady: () => void receipts.refresh(),
    })
    return { receipts, typing }
  }, [channelId, workspace_id, threadId, email, isAlone])

  useEffect(() => {
    if (isAlone) return
    let isOpen = true
    let close = () => {}
    // What people read does not wait for this. Until it has loaded, nothing is live.
    const open = async () => {
      const { takeLiveChannel } = await import('#client/core/live/takeLiveChannel.ts')
      if (!isOpen) return
      const { socket, giveBack } = takeLiveChannel(CHAT_SIGNALS)
      const end = signals.typing.open(socket as unknown as SignalSocket)
      close = () => {
        end()
        giveBack(NEXT_MS)
      }
    }
    const tryToOpen = () => void open().catch(() => window.addEventListener('online', tryToOpen, { once: true }))
    tryToOpen()
    return () => {
      isOpen = false
      window.removeEventListener('online', tryToOpen)
      close()
    }
  }, [signals, isAlone])
  return signals
}
export type Signals = ReturnType<typeof useSignals>

export const useTyping = ({ typing }: Signals) => useSyncExternalStore(typing.subscribe, typing.getSnapshot)
export const useReceipts = ({ receipts }: Signals) => useSyncExternalStore(receipts.subscribe, receipts.getSnapshot)
