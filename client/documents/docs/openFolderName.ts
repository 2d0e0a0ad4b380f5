import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Named {
  /** The one that gets another name. Without it there will be a new one. */
  folder?: RecordOf<'DocFolder'>
  /** In which the new one lies. Without it, it stands at the top of the workspace. */
  around?: RecordOf<'DocFolder'>
}

/** Asks for the name of a folder of the tree. */
export const openFolderName = createDialog<Named>(() => import('#client/documents/docs/FolderName.tsx'))
