import { attachmentFileName } from '#client/core/files/attachments.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { useText } from '#client/files/shared/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface RemoveFileProps<File extends object> {
  file: File
  onRemove: (file: File) => unknown
}

/** Takes a file away, or ends its upload. */
export function RemoveFile<File extends object>({ file, onRemove }: RemoveFileProps<File>) {
  const t = useText()
  const name = attachmentFileName(file)
  return (
    <RiridaIconButton
      label={isAttachmentUploading(file) ? t('Cancel {0}', name) : t('Remove {0}', name)}
      className="file-remove"
      onClick={() => onRemove(file)}
    >
      <RiridaClose size={14} />
    </RiridaIconButton>
  )
}
