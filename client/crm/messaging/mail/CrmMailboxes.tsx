import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { MailboxSetup } from '#client/email/shared/MailboxSetup.tsx'

/** The mailboxes in which customers write: the same that people have on the page of email. */
export default function CrmMailboxes() {
  const { sections } = useCrmPage()
  return <MailboxSetup eyebrow={sections} />
}
