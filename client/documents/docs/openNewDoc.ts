import type { DocTemplateId } from '#client/documents/docs/docTemplates.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks for the title of a new document and with what it begins, and opens it. Without a folder it stands at the top of the workspace. */
export const openNewDoc = createDialog<{ folder?: RecordOf<'DocFolder'>; template?: DocTemplateId }>(
  () => import('#client/documents/docs/NewDoc.tsx'),
)
