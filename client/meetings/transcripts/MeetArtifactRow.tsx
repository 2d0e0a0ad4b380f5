import { useRecord } from '#client/core/data/useRecord.ts'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { recordingTitle } from '#client/meetings/transcripts/recordingTitle.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type {} from '#common/calls/records.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type {} from '#common/recordings/records.ts'

interface MeetArtifactRowProps {
  recording: RecordOf<'CallRecording'>
  /** It stands in the player above. */
  isShown: boolean
  onChoose: () => void
  onOpen: () => void
}

/** A recording in the list of what a meeting has left behind. */
export function MeetArtifactRow({ recording, isShown, onChoose, onOpen }: MeetArtifactRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { status, file_url, created_date, duration_ms, transcription, call_id, workspace_id } = recording
  const isArriving = status === 'RECORDING'
  const options = { workspaceId: workspace_id ?? undefined }
  const { known: call } = useRecord('CallSession', isArriving ? call_id : null, options)
  const state =
    isArriving && call?.status !== 'ENDED'
      ? t('Being recorded')
      : !file_url
        ? t('Being saved')
        : transcription === 'PROCESSING' && t('Being written down')
  const details = [
    formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' }),
    !!duration_ms && formatPlayTime(duration_ms / 1000, language),
    state,
  ]
  return (
    <li data-active={isShown}>
      <button type="button" disabled={!file_url} aria-pressed={isShown} onClick={onChoose}>
        <RiridaCamera size={16} />
        <span className="min-w-0">
          <bdi className="block truncate">{recordingTitle(recording) || t('Recording')}</bdi>
          <small>{joinFacts(details)}</small>
        </span>
      </button>
      {file_url && (
        <Button variant="link" onClick={onOpen}>
          {t('Open')}
        </Button>
      )}
    </li>
  )
}
