import { useEffect } from 'react'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { useChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

const useDialogs = createLateModule(() => import('#client/chat/dialogs/ChatDialogs.tsx'))

/** On every page, what was left behind is sent, and whatever is asked about conversations shows. */
export default function ChatOverlay() {
  useEffect(() => outgoingMessages.deliverAll(), [])
  const dialog = useChatDialog()
  return dialog && <Loaded />
}

function Loaded() {
  const dialogs = useDialogs()
  return dialogs && <dialogs.ChatDialogs />
}
