import '#client/clips/public/public.css'
import { useSearchParams } from 'react-router'
import { ClipsBrand } from '#client/clips/public/ClipsBrand.tsx'
import { useText } from '#client/clips/public/copy.ts'
import { normalizeMediaUrl } from '#client/core/files/fileAddresses.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'
import { RiridaVideoOff } from '#client/ui/icons/RiridaVideoOff.ts'

/** Plays the one film that the address names. */
export default function ClipMediaPlayer() {
  const t = useText()
  const [search] = useSearchParams()
  const source = normalizeMediaUrl(search.get('src'))
  const name = (search.get('name') || t('Ririda video')).slice(0, 180)
  const file = { id: source, file_url: source, file_name: name }
  const closed = (
    <div role="alert" className="public-clip-closed">
      <RiridaVideoOff size={32} aria-hidden />
      <h1>{t('Video unavailable')}</h1>
      <p>{t('This video link is not valid.')}</p>
    </div>
  )
  return (
    <main className="public-clip" dir="ltr">
      <ClipsBrand />
      {source && !source.startsWith('blob:') ? (
        <article>
          <AttachmentVideoPlayer file={file} fallback={closed} />
          <h1>
            <bdi>{name}</bdi>
          </h1>
        </article>
      ) : (
        closed
      )}
    </main>
  )
}
