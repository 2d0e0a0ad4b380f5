import { type ReactNode, useRef } from 'react'
import { useNavigate } from 'react-router'
import { useText } from '#client/clips/copy.ts'
import { ClipMenu } from '#client/clips/library/ClipMenu.tsx'
import { useClipActions } from '#client/clips/library/useClipActions.tsx'
import { useClipOwner } from '#client/clips/library/useClipOwner.ts'
import type { Clip, Library } from '#client/clips/library/useLibrary.ts'
import { ClipIntelligence } from '#client/clips/open/ClipIntelligence.tsx'
import { useWatching } from '#client/clips/open/useWatching.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'
import type { Playback } from '#client/files/shared/player/usePlayback.ts'
import { ConnectedCrmRecords } from '#client/ui/frame/ConnectedCrmRecords.tsx'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { clipAttachment } from '#common/clips/clipAttachment.ts'
import { clipShareBadge } from '#common/clips/sharing/clipShareBadge.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface OpenClipProps {
  id: string
  library: Library
  /** Goes on where the person has stopped. */
  resumes: boolean
}

/** A clip that plays, and what people have written about it. */
export function OpenClip({ id, library, resumes }: OpenClipProps) {
  const t = useText()
  const navigate = useNavigate()
  const listed = library.clips.find(clip => clip.id === id)
  // A link can lead to a clip that is not in the library, or not yet.
  const { record, isLoading, error, reload } = useRecord('ScreenClip', listed ? null : id)
  const clip = listed ?? record
  const leave = () => navigate(createPageUrl('Clips'))
  if (clip) return <ClipView clip={clip} library={library} resumes={resumes} onLeave={leave} />
  return (
    <main className="clips-page">
      {isLoading || library.isLoading || error ? (
        <UnreadRecords error={library.isLoading ? null : error} reload={reload} rowClassName="h-40" />
      ) : (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('This clip is not here')}
          description={t('It was deleted, or you may not see it any more.')}
          action={<Button onClick={() => void leave()}>{t('All clips')}</Button>}
        />
      )}
    </main>
  )
}

interface ClipViewProps extends Omit<OpenClipProps, 'id'> {
  clip: Clip
  onLeave: () => unknown
}

function ClipView({ clip, library, resumes, onLeave }: ClipViewProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const playback = useRef<Playback>(null)
  const actions = useClipActions(library)
  const mayChange = library.mayChange(clip)
  const owner = useClipOwner(clip)
  const isStarred = actions.isStarred(clip)
  const film = clipAttachment(clip)
  useWatching(clip, playback, resumes)

  function seek(seconds: number) {
    playback.current?.change({ currentTime: seconds })
    void playback.current?.ref.current?.play().catch(() => {})
  }
  const badges = { activity: t('Shared to activity'), task: t('Shared to task'), chat: t('Shared to chat') }
  const badge = clipShareBadge(clip)
  const facts = [
    owner,
    formatDate(clip.created_date),
    library.nameOfWorkspace(clip.workspace_id),
    !!clip.size && formatFileSize(clip.size, language),
    badge && badges[badge],
  ]
  return (
    <FilmPage
      name={clip.name}
      onLeave={onLeave}
      tools={
        <>
          <ConnectedCrmRecords sourceEntity="ScreenClip" sourceId={clip.id} workspaceId={clip.workspace_id} />
          <RiridaIconButton
            label={isStarred ? t('Remove star') : t('Add star')}
            aria-pressed={isStarred}
            className="clip-star"
            onClick={() => void actions.toggleStar(clip)}
          >
            <RiridaStar size={16} />
          </RiridaIconButton>
          {film && (
            <Button
              variant="secondary"
              busy={actions.busy === `link ${clip.id}`}
              onClick={() => void actions.copyLink('clip', clip)}
            >
              <RiridaLink size={16} />
              {t('Copy link')}
            </Button>
          )}
          <ClipMenu clip={clip} actions={actions} mayChange={mayChange} onDeleted={() => void onLeave()} />
        </>
      }
      beside={
        <ClipIntelligence
          clip={clip}
          onSeek={seek}
          getTime={() => playback.current?.time ?? 0}
          onCreateTask={() => actions.createTask(clip)}
        />
      }
    >
      {film ? (
        <AttachmentVideoPlayer
          file={film}
          playbackRef={playback}
          fallback={
            <Notice tone="danger">{t('This clip can not be played here. Save it to open it elsewhere.')}</Notice>
          }
        />
      ) : (
        <Notice>{t('The film is still on its way.')}</Notice>
      )}
      <p className="clip-meta">
        <span>{joinFacts(facts)}</span>
        <span className="clip-counts">
          {clip.view_count === 1
            ? t('Watched once')
            : t('Watched {0} times', formatNumber(clip.view_count ?? 0, language))}
        </span>
      </p>
      {!!clip.link_count && (
        <Notice
          icon={RiridaLink}
          action={
            <Button variant="outline" size="sm" onClick={() => void actions.endLinks('clip', clip)}>
              {t('End public links')}
            </Button>
          }
        >
          {t('Whoever has the link of this clip can watch it, without signing in.')}
        </Notice>
      )}
    </FilmPage>
  )
}

interface FilmPageProps {
  name: string
  tools?: ReactNode
  beside?: ReactNode
  onLeave: () => unknown
  children: ReactNode
}

/** A film with its name, and the way back to the library. */
export function FilmPage({ name, tools, beside, onLeave, children }: FilmPageProps) {
  const t = useText()
  return (
    <main className="clip-open">
      <div className="clip-film">
        <header>
          <div>
            <Button variant="link" onClick={() => void onLeave()}>
              {t('All clips')}
            </Button>
            <h1>
              <bdi>{name}</bdi>
            </h1>
          </div>
          <div className="clip-film-tools">{tools}</div>
        </header>
        {children}
      </div>
      {beside}
    </main>
  )
}
