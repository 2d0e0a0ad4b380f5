import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Lists the folders of the mail server, and looks there for new ones. */
export const openFolderInventory = createDialog<{ connectionId: string }>(
  () => import('#client/email/mailbox/FolderInventory.tsx'),
)
