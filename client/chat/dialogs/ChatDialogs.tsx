import { AppearanceDialog } from '#client/chat/dialogs/AppearanceDialog.tsx'
import { ChannelDialog } from '#client/chat/dialogs/ChannelDialog.tsx'
import { NewConversationDialog } from '#client/chat/dialogs/NewConversationDialog.tsx'
import { NewMessageDialog } from '#client/chat/dialogs/NewMessageDialog.tsx'
import type { ChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'

/** The one that was asked for. */
export default function ChatDialogs({ onClose, ...dialog }: ChatDialog & { onClose: () => void }) {
  const { conversations } = useConversations()
  if (dialog.asks === 'new message') return <NewMessageDialog close={onClose} />
  if (dialog.asks === 'new conversation')
    return <NewConversationDialog identifier={dialog.identifier} close={onClose} />
  if (dialog.asks === 'new group') return <ChannelDialog isGroup close={onClose} />
  if (dialog.asks === 'new channel') return <ChannelDialog sectionId={dialog.sectionId} close={onClose} />
  const channel = conversations.find(({ id }) => id === dialog.channelId)
  if (dialog.asks === 'appearance') return channel && <AppearanceDialog channel={channel} close={onClose} />
  return channel && <ChannelDialog channel={channel} close={onClose} />
}
