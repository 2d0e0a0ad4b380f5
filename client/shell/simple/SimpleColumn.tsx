import '#client/shell/sidebar/Sidebar.css'
import { SidebarPlace } from '#client/shell/shared/SidebarPart.tsx'
import { Slot } from '#client/shell/shared/Slot.tsx'
import { AppSpace } from '#client/shell/sidebar/AppSpace.tsx'
import { useText } from '#client/shell/simple/copy.ts'

/** What belongs to the open app stands beside it: its own parts, and in the chat all conversations. Most apps have nothing there. */
export function SimpleColumn({ isChat }: { isChat: boolean }) {
  const t = useText()
  return (
    <aside className="simple-column" aria-label={isChat ? t('Conversations') : t('Parts of this app')}>
      <SidebarPlace />
      <AppSpace />
      {isChat && <Slot name="SidebarConversations" with={{}} />}
    </aside>
  )
}
