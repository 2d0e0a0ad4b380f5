import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Asks for the name of a new label of a mailbox. */
export const openLabel = createDialog<{ connectionId: string }>(() => import('#client/email/mailbox/LabelDialog.tsx'))
