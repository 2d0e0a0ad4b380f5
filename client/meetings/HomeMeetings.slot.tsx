import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/meetings/copy.ts'
import { meetingRowStatus } from '#client/meetings/list/meetingRowStatus.ts'
import { useCompany } from '#client/meetings/shared/useCompany.ts'
import { useMeetingAnswers } from '#client/meetings/shared/useMeetingAnswers.ts'
import { useMeetingAttendance } from '#client/meetings/shared/useMeetingAttendance.ts'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { hasTakenPlace } from '#common/meetings/isMeetingOver.ts'

/** The day by its meetings: what was, where it stands, and what comes. */
export default function HomeMeetings() {
  const t = useText()
  const { formatDate, dayOf } = useDates()
  const timeZone = useTimeZone()
  const now = useMinute() * 60_000
  const today = dayOf(now)
  const midnight = instantIn(timeZone, today, '00:00')
  const nextMidnight = instantIn(timeZone, addDays(today, 1), '00:00')
  const {
    records: meetings,
    isLoading,
    error,
    reload,
  } = useRecords('Meeting', {
    where: [
      {
        field: 'start_at',
        texts: [midnight.toISOString(), new Date(nextMidnight.getTime() - 1).toISOString()],
        isRange: true,
      },
    ],
    sort: 'start_at',
    limit: 20,
  })
  const { answerOf, isLoading: areAnswersLoading } = useMeetingAnswers(meetings)
  const shown = meetings.filter(meeting => answerOf(meeting) !== 'DECLINED')
  const isWaiting = (isLoading && !meetings.length) || areAnswersLoading
  const next = shown.findIndex(({ start_at }) => Date.parse(start_at!) > now)
  const clock = (
    <li key="now" className="home-now">
      <time>{formatDate(now, { hour: '2-digit', minute: '2-digit' })}</time>
      <span>{t('Now')}</span>
    </li>
  )
  return (
    <KeptRoom name="home-meetings" isWaiting={isWaiting}>
      {isWaiting ? (
        <WaitingRows className="h-row" />
      ) : shown.length ? (
        <ol className="home-meetings">
          {shown.flatMap((meeting, at) => [
            at === next && clock,
            <DayMeeting key={meeting.id} meeting={meeting} answered={answerOf(meeting)} now={now} />,
          ])}
          {next < 0 && clock}
        </ol>
      ) : error && !meetings.length ? (
        <UnreadHint onRetry={reload} />
      ) : (
        <p className="home-hint">{t('No meetings today.')}</p>
      )}
    </KeptRoom>
  )
}

interface DayMeetingProps {
  meeting: RecordOf<'Meeting'>
  answered?: string
  now: number
}

function DayMeeting({ meeting, answered, now }: DayMeetingProps) {
  const t = useText()
  const { formatDate } = useDates()
  const company = useCompany()(meeting)
  const { busy, canJoin, join, answer } = useMeetingAttendance(meeting, answered)
  const { title, start_at, organizer_name } = meeting
  const isOver = hasTakenPlace(meeting, now)
  const isRunning = !isOver && Date.parse(start_at!) <= now
  const isInvited = answered === 'INVITED'
  return (
    <li data-over={isOver}>
      <time>{formatDate(start_at, { hour: '2-digit', minute: '2-digit' })}</time>
      <div>
        <Link dir="auto" to={createPageUrl('Meet', { meeting: meeting.id, details: '1' })}>
          {title}
        </Link>
        {!isOver && <small>{isInvited && organizer_name ? t('Invitation from {0}', organizer_name) : company}</small>}
      </div>
      {isInvited && !isOver && (
        <>
          <RiridaIconButton label={t('Accept: {0}', title)} disabled={!!busy} onClick={() => void answer('ACCEPTED')}>
            <RiridaCheck size={16} />
          </RiridaIconButton>
          <RiridaIconButton label={t('Decline: {0}', title)} disabled={!!busy} onClick={() => void answer('DECLINED')}>
            <RiridaClose size={16} />
          </RiridaIconButton>
        </>
      )}
      {!isInvited && canJoin && (isRunning || (!isOver && meetingRowStatus(meeting, false, now).tone === 'soon')) && (
        <Button
          size="sm"
          variant="secondary"
          aria-label={t('Join: {0}', title)}
          busy={busy === 'join'}
          onClick={() => void join()}
        >
          {t('Join')}
        </Button>
      )}
    </li>
  )
}
