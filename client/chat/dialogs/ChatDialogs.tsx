import { ChannelDialog } from '#client/chat/dialogs/ChannelDialog.tsx'
import { NewMessageDialog } from '#client/chat/dialogs/NewMessageDialog.tsx'
import { showChatDialog, useChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'

const close = () => showChatDialog(null)

/** The dialog that is open. */
export function ChatDialogs() {
  const dialog = useChatDialog()
  const { conversations } = useConversations()
  if (dialog?.asks === 'new message') return <NewMessageDialog close={close} />
  if (dialog?.asks === 'new channel') return <ChannelDialog sectionId={dialog.sectionId} close={close} />
  const channel = conversations.find(({ id }) => dialog?.asks === 'channel settings' && id === dialog.channelId)
  return channel && <ChannelDialog channel={channel} close={close} />
}
