import './Files.css'
import { formatProgressText, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useText } from '#client/files/shared/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'

type Upload = Pick<
  Partial<UploadEntry>,
  'upload_again' | 'upload_waiting' | 'upload_preparing' | 'upload_finalizing' | 'upload_progress'
>

/** How far a file is that is being uploaded. */
export function AttachmentUploadProgress({ attachment, label }: { attachment: Upload; label?: string }) {
  const t = useText()
  const { upload_again, upload_waiting, upload_preparing, upload_finalizing, upload_progress } = attachment
  if (upload_again)
    return (
      <span className="upload-progress" title={label && t('“{0}” could not be uploaded', label)}>
        <Button variant="link" size="sm" onClick={upload_again}>
          {t('Try again')}
        </Button>
      </span>
    )
  const percentage = Math.min(100, Math.max(0, Math.round(Number(upload_progress) || 0)))
  const said =
    (upload_waiting && t('Waiting for update')) ||
    (upload_preparing && t('Preparing file…')) ||
    (upload_finalizing && t('Finalizing upload…')) ||
    formatProgressText(percentage, t('Uploading'))
  const patience = t('Your selected file is kept and will upload automatically when the update finishes.')
  const isFull = upload_finalizing && !upload_waiting && !upload_preparing
  return (
    <span className="upload-progress" title={upload_waiting ? patience : undefined}>
      <Progress
        value={isFull ? 100 : percentage}
        aria-label={upload_waiting ? patience : (label ?? t('Uploading'))}
        aria-valuetext={said}
      />
      <small aria-hidden>{said}</small>
    </span>
  )
}
