import './ChatLinkPreview.css'
import { useEffect, useRef, useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import { getChatLinkPreview } from '#client/chat/data.ts'
import { describeLink } from '#client/chat/links/describeLink.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { followSight } from '#client/ui/viewport/followSight.ts'
import type { LinkPreview } from '#common/chat/functions.ts'
import { directionOf } from '#common/core/text/language.ts'

/** What a page is about. It is as high before it is known as after, so that nothing moves. */
export function ChatLinkPreview({ address }: { address: string }) {
  const t = useText()
  const { language } = useLanguage()
  const card = useRef<HTMLDivElement>(null)
  const [preview, setPreview] = useState<LinkPreview | null>(null)
  const { site, headline, place, initial, isOwn, isVideo } = describeLink(address, preview, location.host)
  const { image_url: image, description } = preview ?? {}
  const icon = isOwn ? '/branding/ririda-favicon-32.png' : preview?.icon_url

  useEffect(() => {
    if (isOwn) return // what is behind it depends on who opens it
    let isGone = false
    const show = (found: { preview: LinkPreview | null }) => isGone || setPreview(found.preview)
    const stop = followSight(
      card.current!,
      ({ isIntersecting }) => {
        if (!isIntersecting) return
        stop()
        // Without an answer the card says what the address says.
        getChatLinkPreview({ url: address }).then(show, () => {})
      },
      { rootMargin: '200px' },
    )
    return () => {
      isGone = true
      stop()
    }
  }, [address, isOwn])

  const copy = () =>
    attempt(() => writeClipboardText(address), { failed: t('Could not copy link'), done: t('Link copied') })
  return (
    <div
      ref={card}
      className="chat-link"
      dir={directionOf(language)}
      data-preview-layout={isVideo ? 'video' : 'summary'}
    >
      <a href={address} title={address} target="_blank" rel="noreferrer">
        {!image && <span className="chat-link-icon">{icon ? <img src={icon} alt="" /> : initial}</span>}
        <span className="chat-link-text">
          <small>
            <RiridaLink size={12} />
            <bdi>{site}</bdi>
          </small>
          <b>
            <bdi>{headline}</bdi>
          </b>
          {description && (
            <span>
              <bdi>{description}</bdi>
            </span>
          )}
          {!(description && site === place) && <small dir="ltr">{place}</small>}
        </span>
        {image && (
          <span className="chat-link-picture">
            <img src={image} alt="" />
            {isVideo && <RiridaPlay size={20} />}
          </span>
        )}
      </a>
      <RiridaIconButton label={t('Copy link')} onClick={() => void copy()}>
        <RiridaCopy size={14} />
      </RiridaIconButton>
    </div>
  )
}
