import { useState } from 'react'
import { attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { DeferredMediaViewer } from '#client/files/DeferredMediaViewer.tsx'
import type { ShownFile } from '#client/files/shared/FileTiles.tsx'

/** It is the same file, also when the record that names it has changed meanwhile. */
export const keyOfFile = (file: ShownFile) => file.id ?? attachmentMediaUrl(file)

/** Shows one of these files over the page, and from there the others. */
export function useFileViewer<File extends ShownFile>(files: readonly File[]) {
  const [opened, setOpened] = useState('')
  const ready = files.filter(file => !isAttachmentUploading(file as Partial<UploadEntry>))
  const open = (file: File) => setOpened(keyOfFile(file))
  const viewer = (
    <DeferredMediaViewer
      files={ready}
      file={ready.find(file => keyOfFile(file) === opened)}
      onShow={open}
      onClose={() => setOpened('')}
    />
  )
  return { open, viewer }
}
