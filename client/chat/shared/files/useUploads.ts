import { useSyncExternalStore } from 'react'
import { textIn } from '#client/chat/shared/files/copy.ts'
import { removeUpload, takeUploads, uploadFiles, type UploadTarget } from '#client/chat/shared/files/uploadFiles.tsx'
import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { toast } from '#client/ui/feedback/toast.ts'

/**
 * The files of one editor, named by `key`: those on their way, and those that wait to be sent with what is being written.
 * They are still there when somebody closes the editor and comes back.
 */
export function useUploads(key: string, target: UploadTarget) {
  const store = getAttachmentStore(key)
  const files = useSyncExternalStore(store.subscribe, store.getSnapshot)
  return {
    files,
    isUploading: files.some(isAttachmentUploading),
    /** Takes files, or the promise of a drop. */
    add: async (chosen: readonly File[] | Promise<readonly File[]>) => {
      try {
        await uploadFiles(key, await chosen, target)
      } catch (error) {
        const title = textIn(getUiLanguage())('The files could not be added')
        toast({ variant: 'destructive', title, description: localizeUiError(error) })
      }
    },
    /** Also ends an upload. */
    remove: (id: string) => removeUpload(key, id),
    /** What is ready, for the record that is to hold it. The list is empty then. */
    take: () => takeUploads(key),
  }
}
