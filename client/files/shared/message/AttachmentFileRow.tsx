import { attachmentFileName, normalizeAttachment } from '#client/core/files/attachments.ts'
import { isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AttachmentUploadProgress } from '#client/files/shared/AttachmentUploadProgress.tsx'
import { useText } from '#client/files/shared/copy.ts'
import { FilePicture } from '#client/files/shared/FilePicture.tsx'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import type { ShownFile } from '#client/files/shared/FileTiles.tsx'
import { TransferButton } from '#client/files/shared/message/TransferButton.tsx'
import { useAttachmentTransfer } from '#client/files/shared/message/useAttachmentTransfer.ts'
import { RemoveFile } from '#client/files/shared/RemoveFile.tsx'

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
  const isUploading = isAttachmentUploading(file)
  return (
    <div className="file-row">
      <button
        type="button"
        className="file-row-open"
        disabled={isUploading}
        aria-label={t('Open {0}', name)}
        onClick={onOpen}
      >
        <FilePicture file={file} />
        <bdi title={name}>{name}</bdi>
        {!isUploading && <FileDetails file={file} transfer={transfer} />}
      </button>
      {isUploading && <AttachmentUploadProgress attachment={file as Partial<UploadEntry>} label={name} />}
      {onRemove && <RemoveFile file={file} onRemove={onRemove} />}
      {!isUploading && <TransferButton transfer={transfer} fileName={name} />}
    </div>
  )
}

interface FileDetailsProps {
  file: ShownFile
  transfer: ReturnType<typeof useAttachmentTransfer>
}

function FileDetails({ file, transfer: { state, received, total } }: FileDetailsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { file_name, size } = normalizeAttachment(file)
  if (state === 'error') return <small>{t('Download failed — tap to retry')}</small>
  if (state === 'loading' && received > 0)
    return (
      <small>
        {formatFileSize(received, language)} / {total ? formatFileSize(total, language) : '…'}
      </small>
    )
  const extension = /\.([a-z\d]{1,6})$/i.exec(file_name)?.[1]?.toUpperCase()
  return <small>{[extension, size ? formatFileSize(size, language) : t('File')].filter(Boolean).join(' · ')}</small>
}
