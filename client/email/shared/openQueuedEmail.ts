import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface QueuedEmail {
  /** Of the outgoing mail. */
  messageId: string
}

/** Says of a mail that has just been queued how long it can still be taken back, also when the person goes on elsewhere. */
export const openQueuedEmail = createDialog<QueuedEmail>(() => import('#client/email/outgoing/QueuedEmailNotice.tsx'))
