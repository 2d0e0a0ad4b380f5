import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/read/copy.ts'
import { fileIcons } from '#client/files/shared/fileIcons.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { previewableMailAttachment } from '#common/email/read/mailFiles.ts'
import type { MailAttachment } from '#common/email/read/parsedMail.ts'
import { fileKindOf } from '#common/files/fileKinds.ts'

export interface MailFilesProps {
  files: readonly MailAttachment[]
  onDownload: (file: MailAttachment) => unknown
  /** Without it files can only be saved. */
  onPreview?: (file: MailAttachment) => void
  /** One is on its way to the device. */
  busy?: boolean
}

/** The files of a mail. Those that stand among its words come last. */
export function MailFiles({ files, ...props }: MailFilesProps) {
  const t = useText()
  if (!files.length) return
  const sorted = [...files].sort((one, other) => Number(!!one.inlineContentId) - Number(!!other.inlineContentId))
  return (
    <ul className="mail-files" aria-label={t('Attachments')}>
      {sorted.map(file => (
        <MailFile key={file.index} file={file} {...props} />
      ))}
    </ul>
  )
}

function MailFile({ file, onDownload, onPreview, busy }: Omit<MailFilesProps, 'files'> & { file: MailAttachment }) {
  const t = useText()
  const { language } = useLanguage()
  const { filename, contentType, size, blocked } = file
  const Icon = fileIcons[fileKindOf(filename, contentType)]
  const isShown = !!onPreview && !!previewableMailAttachment(file)
  const canSave = !blocked && file.available !== false && file.canDownload !== false
  const facts = (
    <>
      <span className="mail-file-kind">
        <Icon size={16} />
      </span>
      <span className="mail-file-name">
        <bdi title={filename}>{filename}</bdi>
        <small>{blocked ? t('Active file format blocked') : formatFileSize(size, language)}</small>
      </span>
    </>
  )
  return (
    <li className="mail-file">
      {canSave ? (
        <button
          type="button"
          disabled={busy}
          aria-label={`${isShown ? t('Preview attachment') : t('Download attachment')}: ${filename}`}
          onClick={() => (isShown ? onPreview(file) : void onDownload(file))}
        >
          {facts}
        </button>
      ) : (
        <span>{facts}</span>
      )}
      {isShown && (
        <RiridaIconButton label={t('Download attachment')} disabled={busy} onClick={() => void onDownload(file)}>
          <RiridaDownload size={16} />
        </RiridaIconButton>
      )}
    </li>
  )
}
