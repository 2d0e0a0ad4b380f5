import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import WorkspaceMailboxSetup from '#client/email/setup/WorkspaceMailboxSetup.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'

const nothing = () => {}

/** The mailboxes that somebody may set up, on a page of another feature. What they open from there is on the page of email. */
export function MailboxSetup({ eyebrow }: { eyebrow?: ReactNode }) {
  const navigate = useNavigate()
  const go = (connection: string, section?: string) =>
    void navigate(createPageUrl('WorkspaceEmail', { connection, section }))
  const page = {
    mailboxId: '',
    section: '',
    opened: null,
    openMailbox: (id: string) => go(id),
    openSection: (section: string) => go('', section),
    open: nothing,
    close: nothing,
    openNext: nothing,
    pane: null,
  }
  return (
    <EmailPageContext value={page}>
      <main className="h-full">
        <WorkspaceMailboxSetup eyebrow={eyebrow} />
      </main>
    </EmailPageContext>
  )
}
