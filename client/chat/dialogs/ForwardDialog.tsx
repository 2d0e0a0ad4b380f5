import { useState } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { forwardMessages } from '#client/chat/message/forwardMessages.ts'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import type { Forwarding } from '#client/chat/message/openForwarding.ts'
import { DestinationDialog } from '#client/chat/shared/DestinationDialog.tsx'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Passes messages on to the conversation or person that somebody chooses. */
export default function ForwardDialog({
  messages,
  selectedText,
  onDone,
  onClose,
}: Forwarding & { onClose: () => void }) {
  const t = useText()
  /** For each destination. */
  const [requestIds] = useState(() => new Map<string, string>())

  async function send({ id: channelId }: Conversation, name: string) {
    const requestId = requestIds.get(channelId) ?? newClientRequestId('chat-forward')
    requestIds.set(channelId, requestId)
    await forwardMessages({ messages, selectedText, channelId, requestId })
    toast({ title: t('Forwarded to {0}', name) })
    onDone?.()
  }
  const [first] = messages
  const what = messages.length > 1 ? t('{0} messages', messages.length) : selectedText || messagePreview(first!)
  return <DestinationDialog title={t('Forward to')} description={what} send={send} onClose={onClose} />
}
