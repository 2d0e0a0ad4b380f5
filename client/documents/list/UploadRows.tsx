import type { UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'

interface UploadRowsProps {
  files: readonly UploadEntry[]
  onRemove: (id: string) => void
}

/** Files on their way into the open folder. They go on while the person is elsewhere. */
export function UploadRows({ files, onRemove }: UploadRowsProps) {
  const t = useText()
  const { language } = useLanguage()
  if (!files.length) return null
  return (
    <ul aria-label={t('Uploading')}>
      {files.map(({ id, file_name: name = '', file_type, size = 0, upload_progress, upload_again }) => (
        <li key={id} className="document-row is-waiting">
          <span className="document-mark">
            <DocumentItemIcon item={{ kind: 'FILE', name, mimeType: file_type ?? '' }} />
          </span>
          <span className="document-what">
            <bdi className="document-name">{name}</bdi>
          </span>
          <span className="document-progress">
            {upload_again ? (
              <Button variant="link" onClick={upload_again}>
                {t('Try again')}
              </Button>
            ) : (
              <>
                <Progress value={upload_progress} aria-label={t('Uploading {0}', name)} />
                <span>
                  {t(
                    '{0} of {1}',
                    formatDocumentSize((size * upload_progress) / 100, language),
                    formatDocumentSize(size, language),
                  )}
                </span>
              </>
            )}
            <RiridaIconButton label={t('Cancel upload')} onClick={() => onRemove(id)}>
              <RiridaClose size={14} />
            </RiridaIconButton>
          </span>
        </li>
      ))}
    </ul>
  )
}
