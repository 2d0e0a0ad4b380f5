import type { useUploads } from '#client/files/shared/useUploads.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Adds files of the library to what somebody writes. */
export const openAttachDocument = createDialog<{ uploads: ReturnType<typeof useUploads> }>(
  () => import('#client/documents/attach/AttachDocumentDialog.tsx'),
)
