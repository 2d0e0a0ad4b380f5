import '#client/clips/public/public.css'
import { useState } from 'react'
import { ClipsBrand } from '#client/clips/public/ClipsBrand.tsx'
import { useText } from '#client/clips/public/copy.ts'
import { readAgain } from '#client/clips/public/readAgain.ts'
import { toFile } from '#client/clips/public/toFile.ts'
import { clipShares } from '#client/core/data/publicReads.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { publicClipCopyLink } from '#client/core/files/clipLinks.ts'
import { downloadFile } from '#client/core/files/downloads.ts'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaVideoOff } from '#client/ui/icons/RiridaVideoOff.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/** Where the link of a clip leads, or that of a folder of clips: anybody watches them, without an account. */
export default function PublicClipShare({ token }: { token: string }) {
  return <SharedClips key={token} token={token} />
}

function SharedClips({ token }: { token: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { answer: share, error } = useAnswer(() => clipShares.get(token, { publicUrl: window.location.href }))
  const [chosen, setChosen] = useState('')
  if (!share && !error) return <PageLoader variant="media" label={t('Loading clip')} fullscreen />

  const items = share?.items ?? []
  const current = items.find(({ id }) => id === chosen) ?? items[0]
  const file = current && toFile(current)
  const copy = () =>
    attempt(() => writeClipboardText(publicClipCopyLink(token)), {
      failed: t('The link could not be copied'),
      done: t('Link copied'),
    })
  const renew = () => readAgain(token, current!.id, window.location.href)
  async function download() {
    const { download_url = '', file_name } = await renew()
    await downloadFile(download_url, file_name)
  }
  const save = () => attempt(download, { failed: t('The file could not be saved') })
  return (
    <main className="public-clip" dir="ltr" data-has-list={items.length > 1 || undefined}>
      <ClipsBrand>
        {share?.type === 'folder' && (
          <span className="public-clip-folder">
            <RiridaFolder size={16} aria-hidden />
            {t('Shared folder')}
          </span>
        )}
      </ClipsBrand>
      {error || !file ? (
        <div role="alert" className="public-clip-closed">
          <RiridaVideoOff size={32} aria-hidden />
          <h1>{t('Clip link unavailable')}</h1>
          <p>{error ? localizeUiError(error) : t('This shared clip is empty.')}</p>
        </div>
      ) : (
        <>
          <article>
            <AttachmentVideoPlayer
              key={file.file_url}
              file={file}
              renew={renew}
              fallback={<Notice tone="danger">{t('This browser can not play the clip. Save it to watch it.')}</Notice>}
            />
            <header>
              <div>
                <h1>
                  <bdi>{current.name}</bdi>
                </h1>
                <small>{formatPlayTime(file.duration_ms / 1000, language)}</small>
              </div>
              <Button variant="secondary" onClick={() => void copy()}>
                <RiridaLink size={16} />
                {t('Copy link')}
              </Button>
              <Button variant="secondary" onClick={() => void save()}>
                <RiridaDownload size={16} />
                {t('Download')}
              </Button>
            </header>
          </article>
          {items.length > 1 && (
            <aside aria-label={share?.name || t('Shared clips')}>
              <h2>
                <bdi>{share?.name || t('Shared clips')}</bdi>
              </h2>
              <ul>
                {items.map(item => (
                  <li key={item.id}>
                    <button
                      type="button"
                      aria-current={item === current || undefined}
                      onClick={() => setChosen(item.id)}
                    >
                      <RiridaPlay size={14} aria-hidden />
                      <bdi>{item.name}</bdi>
                      <small>{formatPlayTime(toFile(item).duration_ms / 1000, language)}</small>
                    </button>
                  </li>
                ))}
              </ul>
            </aside>
          )}
        </>
      )}
      <footer>
        <RiridaLock size={14} aria-hidden />
        <bdi>{t('Only people with this private link can open this shared clip.')}</bdi>
      </footer>
    </main>
  )
}
