import { useChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'

const useDialogs = createLateModule(() => import('#client/chat/dialogs/ChatDialogs.tsx'))

/** Whatever is asked about conversations shows over every page. */
export default function ChatDialogOverlay() {
  const dialog = useChatDialog()
  return dialog && <Loaded />
}

function Loaded() {
  const dialogs = useDialogs()
  return dialogs && <dialogs.ChatDialogs />
}
