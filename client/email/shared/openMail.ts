import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface ShownMail {
  mailboxId: string
  /** A mail that was received, or one that was written here. */
  messageId?: string
  outgoingId?: string
  /** The record of a customer to which its answers belong. */
  record_id?: string
}

/** Shows a mail over whichever page is open. */
export const openMail = createDialog<ShownMail>(() => import('#client/email/read/MailDialog.tsx'))
