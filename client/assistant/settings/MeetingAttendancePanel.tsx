import '#client/assistant/voice/copy.ts'
import { useState } from 'react'
import { MeetingNotesAndSources } from '#client/assistant/meetings/MeetingNotesAndSources.tsx'
import { useText } from '#client/assistant/settings/copy.ts'
import { meetingJobs, retryMeetingJob } from '#client/assistant/settings/data.ts'
import { MEETING_JOB_STATUS_LABELS } from '#client/assistant/settings/meetingJobStatus.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { localizeUiError, requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** The meetings to which the person has sent the assistant, and how that goes. */
export function MeetingAttendancePanel() {
  const t = useText()
  const { language } = useLanguage()
  const { answer } = useAnswer(() => meetingJobs({ workspace_id: getActiveWorkspaceId()! }))
  const { records: jobs, isLoading, error, reload } = useRecords('MeetingJob', { sort: '-joinAt', limit: 50 })
  const [retrying, setRetrying] = useState<string>()
  const [problem, setProblem] = useState<unknown>()

  async function retry(job_id: string) {
    setProblem(undefined)
    setRetrying(job_id)
    await retryMeetingJob({ workspace_id: getActiveWorkspaceId()!, job_id }).catch(setProblem)
    setRetrying(undefined)
  }

  return (
    <section aria-label={t('Meeting attendance')} className="flex flex-col gap-lg">
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Attendance status could not be loaded.')}
        </Notice>
      )}
      {!!problem && (
        <Notice tone="danger">{requestErrorText(problem, language, t('Could not retry attendance.'))}</Notice>
      )}
      {answer?.enabled === false && (
        <p className="text-muted">{t('Independent server attendance is not enabled on this server.')}</p>
      )}
      {isLoading && !jobs.length && <output>{t('Loading attendance…')}</output>}
      {!isLoading && !error && !jobs.length && <p>{t('No meetings have been assigned to Orlek yet.')}</p>}
      {jobs.map(job => (
        <AttendedMeeting key={job.id} job={job} retrying={retrying} onRetry={() => retry(job.id)} />
      ))}
    </section>
  )
}

interface AttendedMeetingProps {
  job: RecordOf<'MeetingJob'>
  /** The one that is tried again right now: only one at a time is. */
  retrying: string | undefined
  onRetry: () => void
}

function AttendedMeeting({ job, retrying, onRetry }: AttendedMeetingProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { id, title, status, callId, capture, lastError } = job
  const timeOf = (instant?: string | null) => formatDate(instant, { dateStyle: 'medium', timeStyle: 'short' }) || '—'
  const times = [
    [t('Scheduled join'), timeOf(job.joinAt)],
    [t('Assistant joined'), timeOf(job.joinedAt)],
    [t('Last connection check'), timeOf(job.lastHeartbeatAt)],
    ...(job.deliveredAt ? [[t('Private delivery'), timeOf(job.deliveredAt)]] : []),
  ]
  const label = MEETING_JOB_STATUS_LABELS[status]
  return (
    <article className="flex flex-col gap-sm">
      <header className="flex items-center justify-between gap-md">
        <h3 dir="auto" className="min-w-0 truncate">
          {title}
        </h3>
        <Badge variant={status === 'FAILED' ? 'destructive' : 'secondary'}>
          {label ? pickLanguageText(language, ...label) : status}
        </Badge>
      </header>
      <dl className="grid gap-sm md:grid-cols-2">
        {times.map(([name, time]) => (
          <div key={name}>
            <dt className="rd-hint">{name}</dt>
            <dd>{time}</dd>
          </div>
        ))}
      </dl>
      {capture?.incomplete && <Notice>{t('Capture was interrupted. Some meeting speech may be missing.')}</Notice>}
      {lastError && <Notice>{localizeUiError(lastError)}</Notice>}
      {callId && <MeetingNotesAndSources jobId={id} />}
      {(status === 'FAILED' || status === 'RECONNECTING') && (
        <Button
          type="button"
          variant="secondary"
          size="sm"
          className="self-start"
          busy={retrying === id}
          disabled={!!retrying && retrying !== id}
          onClick={onRetry}
        >
          {retrying === id ? t('Retrying…') : t('Retry')}
        </Button>
      )}
    </article>
  )
}
