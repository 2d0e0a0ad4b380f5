import './Recordings.css'
import { type SubmitEvent, useRef, useState } from 'react'
import { useHasService } from '#client/core/access/useHasService.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'
import type { Playback } from '#client/files/shared/player/usePlayback.ts'
import { useCallTranscript } from '#client/meetings/shared/useCallTranscript.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { callGenerateTranscript, callRenameRecording } from '#client/meetings/transcripts/data.ts'
import { recordingTitle } from '#client/meetings/transcripts/recordingTitle.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { groupTranscriptSegments } from '#common/transcripts/groupTranscriptSegments.ts'
import { recordingTranscripts, transcriptOffsetInRecording } from '#common/transcripts/recordingTranscripts.ts'

interface RecordingViewerProps {
  recordingId: string
  workspaceId?: string
  onClose: () => void
}

/** A recording, and what was said in it: whoever chooses a sentence hears it. */
export default function RecordingViewer({ recordingId, workspaceId, onClose }: RecordingViewerProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { record: recording, isLoading, error, reload } = useRecord('CallRecording', recordingId, { workspaceId })
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="recording-viewer">
        <DialogHeader>
          {recording ? <RecordingName recording={recording} /> : <DialogTitle>{t('Recording')}</DialogTitle>}
          <DialogDescription>
            {formatDate(recording?.created_date, { dateStyle: 'medium', timeStyle: 'short' })}
          </DialogDescription>
        </DialogHeader>
        {recording?.file_url ? (
          <RecordingWithWords recording={recording} />
        ) : error ? (
          <ErrorNotice error={error} onRetry={reload} />
        ) : (
          <p className="text-muted">{isLoading ? t('Loading…') : t('This recording is not there yet.')}</p>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Whoever has recorded it may call it something else, and so may the organizer of the meeting. */
function RecordingName({ recording }: { recording: RecordOf<'CallRecording'> }) {
  const t = useText()
  const email = useAuth().user?.email
  const options = { workspaceId: recording.workspace_id ?? undefined }
  const { record: call } = useRecord('CallSession', recording.call_id, options)
  const { record: meeting } = useRecord('Meeting', call?.scope_type === 'MEETING' ? call.scope_id : null, options)
  const [name, setName] = useState<string>()
  const [isBusy, setIsBusy] = useState(false)
  const title = recordingTitle(recording) || t('Recording')
  const canRename = recording.recorder === email || meeting?.organizer_email === email
  if (name === undefined)
    return (
      <DialogTitle className="flex min-w-0 items-center gap-sm">
        <bdi className="truncate">{title}</bdi>
        {canRename && (
          <RiridaIconButton label={t('Rename')} onClick={() => setName(title)}>
            <RiridaPencil size={16} />
          </RiridaIconButton>
        )}
      </DialogTitle>
    )
  async function save(event: SubmitEvent) {
    event.preventDefault()
    const fileName = name?.trim()
    if (!fileName || isBusy) return
    setIsBusy(true)
    const hasWorked = await attempt(() => callRenameRecording({ recordingId: recording.id, fileName }), {
      failed: t('The recording keeps its name'),
    })
    setIsBusy(false)
    if (hasWorked) setName(undefined)
  }
  return (
    <form data-in-place className="flex gap-sm" onSubmit={event => void save(event)}>
      <DialogTitle className="sr-only">{title}</DialogTitle>
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever asks for it wants to write
        autoFocus
        aria-label={t('Name')}
        maxLength={200}
        value={name}
        onChange={({ target }) => setName(target.value)}
        onKeyDown={event => {
          if (event.key !== 'Escape') return
          event.stopPropagation()
          setName(undefined)
        }}
      />
      <Button type="submit" busy={isBusy}>
        {t('Save')}
      </Button>
    </form>
  )
}

function RecordingWithWords({ recording }: { recording: RecordOf<'CallRecording'> }) {
  const t = useText()
  const { language } = useLanguage()
  const canWriteDown = useHasService('models')
  const { call_id, workspace_id, transcription } = recording
  const playback = useRef<Playback>(null)
  const transcript = useCallTranscript({ id: call_id, workspace_id })
  const others = useRecords('CallRecording', { query: { call_id } }, { workspaceId: workspace_id ?? undefined })
  const films = others.records.filter(({ status }) => status !== 'EMPTY')
  const turns = groupTranscriptSegments(recordingTranscripts(recording, transcript.segments, films))
  const isOwn = turns.some(({ source }) => source === 'OPENAI_STT')
  const shown = isOwn ? turns.filter(({ source }) => source === 'OPENAI_STT') : turns

  const error = transcript.error ?? others.error
  const isLoading = transcript.isLoading || others.isLoading
  const reload = () => [transcript, others].forEach(each => each.reload())

  function seek(seconds: number) {
    playback.current?.change({ currentTime: seconds })
    void playback.current?.ref.current?.play().catch(() => {})
  }
  const write = () =>
    attempt(() => callGenerateTranscript({ recordingId: recording.id }), {
      failed: t('The recording is not written down'),
    })
  return (
    <div className="recording-body">
      <div>
        <AttachmentVideoPlayer
          file={recording}
          playbackRef={playback}
          isSavable
          fallback={<Notice tone="danger">{t('This recording can not be played.')}</Notice>}
        />
      </div>
      <section aria-label={t('Transcript')}>
        {error && !shown.length ? (
          <ErrorNotice error={error} onRetry={reload} />
        ) : isLoading && !shown.length ? (
          <p className="text-muted">{t('Loading…')}</p>
        ) : transcription === 'PROCESSING' ? (
          <output className="text-muted">{t('It is being written down. You can close this meanwhile.')}</output>
        ) : (
          !isOwn && (
            <>
              {transcription === 'FAILED' && <Notice tone="danger">{t('The recording is not written down')}</Notice>}
              {transcription === 'READY' ? (
                <p className="text-muted">{t('Nobody says anything in it.')}</p>
              ) : canWriteDown ? (
                <Button variant="outline" onClick={() => void write()}>
                  {t('Write down what is said')}
                </Button>
              ) : (
                !shown.length && <p className="text-muted">{t('It is not written down.')}</p>
              )}
            </>
          )
        )}
        <ul>
          {shown.map((turn, at) => {
            const offset = transcriptOffsetInRecording(turn, recording)
            const words = (
              <>
                {turn.speaker_email && turn.speaker !== shown[at - 1]?.speaker && (
                  <small>
                    <bdi>{turn.speaker}</bdi>
                  </small>
                )}
                <span dir="auto">{turn.text}</span>
              </>
            )
            return (
              <li key={turn.id}>
                {offset === null ? (
                  words
                ) : (
                  <button type="button" onClick={() => seek(offset)}>
                    <time>{formatPlayTime(offset, language)}</time>
                    <span>{words}</span>
                  </button>
                )}
              </li>
            )
          })}
        </ul>
      </section>
    </div>
  )
}
