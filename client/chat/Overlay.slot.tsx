import { followOutbox } from '#client/chat/conversation/outgoing.ts'
import { useChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { followConversations } from '#client/chat/shared/conversations.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

// Once for as long as the page is open. Who has not signed in yet need not load any of it.
followConversations()
followOutbox()

const useDialogs = createLateModule(() => import('#client/chat/dialogs/ChatDialogs.tsx'))

followConversations()
followOutbox()

/** Whatever is asked about conversations shows over every page. */
export default function ChatDialogOverlay() {
  const dialog = useChatDialog()
  return dialog && <Loaded />
}

function Loaded() {
  const dialogs = useDialogs()
  return dialogs && <dialogs.ChatDialogs />
}
