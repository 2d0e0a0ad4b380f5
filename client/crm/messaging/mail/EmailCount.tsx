import { useSyncExternalStore } from 'react'
import { mailCounts } from '#client/email/shared/mailCounts.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many mails nobody has read yet, in the inboxes of the person. */
export default function EmailCount() {
  const { counted } = useSyncExternalStore(mailCounts.subscribe, mailCounts.getSnapshot)
  const unread = Object.values(counted?.unread ?? {}).reduce((sum, count) => sum + count, 0)
  return <SidebarRowCount count={unread || null} />
}
