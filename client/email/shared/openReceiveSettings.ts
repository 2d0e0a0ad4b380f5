import { createDialog } from '#client/ui/kit/createDialog.ts'

/**
 * Whether a mailbox is received by itself. After a pause, it goes on from here. Whoever does not read the mailbox hears of no change in it
 * but by `onSaved`.
 */
export const openReceiveSettings = createDialog<{ mailboxId: string; onSaved?: () => void }>(
  () => import('#client/email/receiving/AutomaticReceiveSettings.tsx'),
)
