import { attachmentFileName, normalizeAttachment } from '#client/core/files/attachments.ts'
import { isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FilePicture } from '#client/files/FilePicture.tsx'
import { AttachmentUploadProgress } from '#client/files/shared/AttachmentUploadProgress.tsx'
import { useText } from '#client/files/shared/copy.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import type { ShownFile } from '#client/files/shared/FileTiles.tsx'
import { TransferButton } from '#client/files/shared/message/TransferButton.tsx'
import { type AttachmentTransfer, useAttachmentTransfer } from '#client/files/shared/message/useAttachmentTransfer.ts'
import { RemoveFile } from '#client/files/shared/RemoveFile.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

interface AttachmentFileRowProps<File extends ShownFile> {
  file: File
  onOpen: () => void
  onRemove?: (file: File) => unknown
}

/** A file with its name and size, to be opened or saved. */
export function AttachmentFileRow<File extends ShownFile>({ file, onOpen, onRemove }: AttachmentFileRowProps<File>) {
  const t = useText()
  const name = attachmentFileName(file)
  const transfer = useAttachmentTransfer(file)
  const details = useDetails(file, transfer)
  const isUploading = isAttachmentUploading(file)
  return (
    <div className="file-row">
      <button
        type="button"
        className="file-row-open"
        disabled={isUploading}
        aria-label={isUploading ? name : `${t('Open {0}', name)} ${details}`}
        onClick={onOpen}
      >
        <FilePicture file={file} />
        <bdi title={name}>{name}</bdi>
        {!isUploading && <small> {details}</small>}
      </button>
      {isUploading && <AttachmentUploadProgress attachment={file as Partial<UploadEntry>} label={name} />}
      {onRemove && <RemoveFile file={file} onRemove={onRemove} />}
      {!isUploading && <TransferButton transfer={transfer} fileName={name} />}
    </div>
  )
}

/** How large it is, or how much of it has arrived. */
function useDetails(file: ShownFile, { state, received, total }: AttachmentTransfer) {
  const t = useText()
  const { language } = useLanguage()
  const { file_name, size } = normalizeAttachment(file)
  if (state === 'error') return t('Download failed — tap to retry')
  if (state === 'loading' && received > 0)
    return `${formatFileSize(received, language)} / ${total ? formatFileSize(total, language) : '…'}`
  const extension = /\.([a-z\d]{1,6})$/i.exec(file_name)?.[1]?.toUpperCase()
  return joinFacts([extension, size ? formatFileSize(size, language) : t('File'), state === 'ready' && t('Ready')])
}
