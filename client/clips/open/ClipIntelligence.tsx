import { useText } from '#client/clips/copy.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { ClipMarks } from '#client/clips/open/ClipMarks.tsx'
import { ClipSummary } from '#client/clips/open/ClipSummary.tsx'
import { ClipTranscript } from '#client/clips/open/ClipTranscript.tsx'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface ClipIntelligenceProps {
  clip: Clip
  onSeek: (seconds: number) => void
  /** Where the film is now, in seconds. */
  getTime: () => number
  onCreateTask: () => void
}

/** What is said in a clip, its chapters, and what people note about its moments. */
export function ClipIntelligence({ clip, onSeek, getTime, onCreateTask }: ClipIntelligenceProps) {
  const t = useText()
  const isOrlekOffered = useIsOrlekOffered()
  const workspaceId = clip.workspace_id ?? undefined
  const search = { query: { clip_id: clip.id }, limit: 1 }
  const transcript = useRecords('ScreenClipTranscript', search, { workspaceId })
  const text = transcript.records[0]?.text ?? ''
  return (
    <aside className="clip-intelligence" aria-label={t('Clip intelligence')}>
      <header>
        <div>
          <h2>{t('Clip intelligence')}</h2>
          <p>{t('Chapters, transcript search, annotations, summary, and task workflow')}</p>
        </div>
        {clip.file_url && (
          <Button variant="secondary" size="sm" onClick={onCreateTask}>
            {t('Create task')}
          </Button>
        )}
      </header>
      <ClipMarks kind="ScreenClipChapter" clip={clip} transcript={text} onSeek={onSeek} getTime={getTime} />
      <ClipTranscript clip={clip} transcript={transcript} onSeek={onSeek} />
      <ClipMarks kind="ScreenClipAnnotation" clip={clip} onSeek={onSeek} getTime={getTime} />
      {isOrlekOffered && <ClipSummary clip={clip} hasTranscript={!!text.trim()} />}
    </aside>
  )
}
