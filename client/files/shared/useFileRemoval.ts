import { attachmentFileName } from '#client/core/files/attachments.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import type { ShownFile } from '#client/files/shared/FileTiles.tsx'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'

/** For `onRemove` of files: asks before one goes that has arrived already. What is still on its way just ends. */
export function useFileRemoval<File extends ShownFile>(remove: (file: File) => unknown) {
  const { confirmRemoval } = useRemovalConfirmation()
  return async (file: File) => {
    if (isAttachmentUploading(file) || (await confirmRemoval(attachmentFileName(file)))) remove(file)
  }
}
