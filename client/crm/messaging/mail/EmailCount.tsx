import { useEmailQuestions } from '#client/crm/messaging/mail/useEmailQuestions.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many wait for an answer by email. */
export default function EmailCount() {
  return <SidebarRowCount count={useEmailQuestions() || null} />
}
