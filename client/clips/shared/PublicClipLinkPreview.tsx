import '#client/clips/public/preview.css'
import { useText } from '#client/clips/public/copy.ts'
import { loadPublicClipShare } from '#client/clips/public/loadPublicClipShare.ts'
import { readAgain } from '#client/clips/public/readAgain.ts'
import { toFile } from '#client/clips/public/toFile.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { RiridaExternal } from '#client/ui/icons/RiridaExternal.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

interface PublicClipLinkPreviewProps {
  token: string
  /** The link as it stands in the text. */
  url: string
}

/** Plays a shared clip where somebody has written its link. */
export default function PublicClipLinkPreview({ token, url }: PublicClipLinkPreviewProps) {
  const t = useText()
  const { answer: share, error } = useAnswer(() => loadPublicClipShare(token, url))
  const [first, ...others] = share?.items ?? []
  if (!share && !error)
    return (
      <div className="clip-preview" data-public-clip-preview="loading">
        <Spinner /> {t('Loading Ririda video…')}
      </div>
    )
  const closed = (
    <div className="clip-preview" data-public-clip-preview="error">
      <RiridaClips size={20} aria-hidden />
      <span>{error ? localizeUiError(error) : t('This video link is not available.')}</span>
      <a href={url} target="_blank" rel="noreferrer">
        {t('Open video link')}
        <RiridaExternal size={14} aria-hidden />
      </a>
    </div>
  )
  if (!first?.playback_url) return closed
  return (
    <div className="clip-preview" data-public-clip-preview="ready">
      {share?.type === 'folder' && (
        <p>
          <RiridaFolder size={16} aria-hidden />
          <bdi>{share.name || t('Shared video folder')}</bdi>
          {others.length > 0 && (
            <a href={url} target="_blank" rel="noreferrer">
              {others.length === 1 ? t('+{0} more video', 1) : t('+{0} more videos', others.length)}
            </a>
          )}
        </p>
      )}
      <AttachmentVideoPlayer file={toFile(first)} renew={() => readAgain(token, first.id, url)} fallback={closed} />
    </div>
  )
}
