import { Link } from 'react-router'
import { useText } from '#client/clips/copy.ts'
import { ClipMenu } from '#client/clips/library/ClipMenu.tsx'
import type { ClipActions } from '#client/clips/library/useClipActions.tsx'
import { useClipOwner } from '#client/clips/library/useClipOwner.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaClips } from '#client/ui/icons/RiridaClips.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaMessageReply } from '#client/ui/icons/RiridaMessageReply.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { formatClipTime } from '#common/clips/formatClipTime.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface ClipCardProps {
  clip: Clip
  actions: ClipActions
  mayChange: boolean
  /** Where it lies, if people look at several workspaces. */
  workspaceName?: string
}

/** A clip in the library: its picture opens it. */
export function ClipCard({ clip, actions, mayChange, workspaceName }: ClipCardProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const owner = useClipOwner(clip)
  const { id, name, duration_ms, created_date, view_count, comment_count, file_url, link_count } = clip
  const address = createPageUrl('Clips', { clip: id, resume: 1 })
  const isStarred = actions.isStarred(clip)
  return (
    <li className="clip" data-waiting={!file_url || undefined}>
      <Link to={address} tabIndex={-1} aria-hidden className="clip-picture">
        <ClipPicture clip={clip} />
        <span className="clip-play">
          <RiridaPlay size={20} />
        </span>
        {duration_ms > 0 && <b className="clip-time">{formatClipTime(duration_ms, language)}</b>}
      </Link>
      <div className="clip-words">
        <Link to={address} className="clip-name">
          <bdi>{name}</bdi>
        </Link>
        <span className="clip-tools" data-starred={isStarred || undefined}>
          <RiridaIconButton
            label={isStarred ? t('Remove star') : t('Add star')}
            aria-pressed={isStarred}
            className="clip-star"
            onClick={() => void actions.toggleStar(clip)}
          >
            <RiridaStar size={14} />
          </RiridaIconButton>
          {file_url && (
            <RiridaIconButton
              label={t('Copy link')}
              disabled={actions.busy === `link ${id}`}
              onClick={() => void actions.copyLink('clip', clip)}
            >
              <RiridaLink size={14} />
            </RiridaIconButton>
          )}
          <ClipMenu clip={clip} actions={actions} mayChange={mayChange} />
        </span>
      </div>
      <p className="clip-meta">
        {file_url ? (
          <>
            <span className="truncate">
              {joinFacts([
                owner,
                formatDate(created_date, {
                  month: 'short',
                  day: 'numeric',
                  hour: '2-digit',
                  minute: '2-digit',
                  hourCycle: 'h23',
                }),
                workspaceName,
              ])}
            </span>
            <span className="clip-counts">
              {!!link_count && <RiridaLink size={13} aria-label={t('Has a public link')} />}
              {!!comment_count && (
                <span title={t('Notes')}>
                  <RiridaMessageReply size={13} aria-label={t('Notes')} /> {formatNumber(comment_count, language)}
                </span>
              )}
              <span title={t('Times watched')}>
                <RiridaEye size={13} aria-label={t('Times watched')} /> {formatNumber(view_count ?? 0, language)}
              </span>
            </span>
          </>
        ) : (
          t('Almost there')
        )}
      </p>
    </li>
  )
}

export function ClipPicture({ clip: { poster_url } }: { clip: Pick<Clip, 'poster_url'> }) {
  if (!poster_url) return <RiridaClips size={32} aria-hidden className="clip-blank" />
  return <img src={resolveApiUrl(`${poster_url}?preview=large`)} alt="" loading="lazy" />
}
