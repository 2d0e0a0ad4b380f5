import type { useUploads } from '#client/files/shared/useUploads.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Adds files of received mails and of tasks to a mail that somebody writes. */
export const openOriginalFiles = createDialog<{ uploads: ReturnType<typeof useUploads> }>(
  () => import('#client/email/compose/attach/SourceAttachmentPicker.tsx'),
)
