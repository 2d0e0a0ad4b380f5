import { useNewChats } from '#client/crm/messaging/shared/useNewChats.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many have written a text, belong to no record and wait for an answer. */
export default function TextCount() {
  return <SidebarRowCount count={useNewChats().SMS || null} />
}
