import { isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/compose/copy.ts'
import { AttachmentUploadProgress } from '#client/files/shared/AttachmentUploadProgress.tsx'
import { fileIcons } from '#client/files/shared/fileIcons.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { EmailAttachment } from '#common/email/compose/content.ts'
import { fileKindOf } from '#common/files/fileKinds.ts'

interface ComposeFilesProps {
  attachments: readonly EmailAttachment[]
  /** Those on their way. */
  uploads: readonly UploadEntry[]
  onRemove?: (id: string) => void
}

/** The files that go with a mail, as its recipients will see them. */
export function ComposeFiles({ attachments, uploads, onRemove }: ComposeFilesProps) {
  const t = useText()
  const { language } = useLanguage()
  // One that has just arrived is still in both.
  const files = [...attachments, ...uploads.filter(({ id }) => !attachments.some(file => file.id === id))]
  if (!files.length) return
  return (
    <ul className="mail-files" aria-label={t('Attachments')}>
      {files.map(file => {
        const { id, file_name = '', file_type = '', size = 0 } = file
        const Icon = fileIcons[fileKindOf(file_name, file_type)]
        return (
          <li key={id} className="mail-file">
            <span>
              <span className="mail-file-kind">
                <Icon size={16} />
              </span>
              <span className="mail-file-name">
                <bdi title={file_name}>{file_name}</bdi>
                {isAttachmentUploading(file) ? (
                  <AttachmentUploadProgress attachment={file as UploadEntry} label={file_name} />
                ) : (
                  <small>{formatFileSize(size, language)}</small>
                )}
              </span>
            </span>
            {onRemove && (
              <RiridaIconButton label={t('Remove {0}', file_name)} onClick={() => onRemove(id)}>
                <RiridaClose size={14} />
              </RiridaIconButton>
            )}
          </li>
        )
      })}
    </ul>
  )
}
