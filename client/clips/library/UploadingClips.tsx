import { useText } from '#client/clips/copy.ts'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface UploadingClipsProps {
  files: ReturnType<typeof useUploads>['files']
  onRemove: (id: string) => unknown
}

/** Films on their way into the library. They go on while the person is elsewhere. */
export function UploadingClips({ files, onRemove }: UploadingClipsProps) {
  const t = useText()
  return files.map(({ id, file_name: name = '', upload_progress, upload_again }) => (
    <li key={id} className="clip" data-waiting>
      <span className="clip-picture">
        <RiridaClips size={32} aria-hidden className="clip-blank" />
      </span>
      <div className="clip-words">
        <span className="clip-name">
          <bdi>{name}</bdi>
        </span>
        <RiridaIconButton label={t('Cancel upload')} onClick={() => void onRemove(id)}>
          <RiridaClose size={14} />
        </RiridaIconButton>
      </div>
      <p className="clip-meta">
        {upload_again ? (
          <Button variant="link" onClick={upload_again}>
            {t('Try again')}
          </Button>
        ) : (
          <>
            <Progress value={upload_progress} aria-label={t('Uploading {0}', name)} />
            {upload_progress > 80 && t('Almost there')}
          </>
        )}
      </p>
    </li>
  ))
}
