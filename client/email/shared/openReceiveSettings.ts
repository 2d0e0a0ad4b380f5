import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Whether a mailbox is received by itself. After a pause, it goes on from here. */
export const openReceiveSettings = createDialog<{ mailboxId: string }>(
  () => import('#client/email/receiving/AutomaticReceiveSettings.tsx'),
)
