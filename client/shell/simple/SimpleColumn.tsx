import '#client/shell/sidebar/Sidebar.css'
import { AppSpace } from '#client/shell/sidebar/AppSpace.tsx'
import { useText } from '#client/shell/simple/copy.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { SidebarPlace } from '#client/ui/sidebar/SidebarPart.tsx'

/** What belongs to the open app stands beside it: its own parts, and in the chat all conversations. Most apps have nothing there. */
export function SimpleColumn({ isChat }: { isChat: boolean }) {
  const t = useText()
  return (
    <aside className="simple-column" aria-label={isChat ? t('Conversations') : t('Parts of this app')}>
      <SidebarPlace />
      <AppSpace isSimple />
      {isChat && <Slot name="SidebarConversations" with={{}} />}
    </aside>
  )
}
