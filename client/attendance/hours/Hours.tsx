import '#client/attendance/hours/hours.css'
import { useMemo, useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { minutesWithin, partWithin } from '#client/attendance/hours/minutesWithin.ts'
import { OwnActions } from '#client/attendance/own/OwnActions.tsx'
import { attendanceRecordsCsv, downloadHrCsv } from '#client/attendance/shared/hrCsvExport.ts'
import { useHrOperations } from '#client/attendance/useHrOperations.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { PeriodSteps } from '#client/ui/calendar/PeriodSteps.tsx'
import { RiridaAttendance } from '#client/ui/icons/RiridaAttendance.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { personAvatarUrl } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import { sayDuration } from '#common/core/text/durations.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { lookFor, wordsOf } from '#common/core/words.ts'

/** When people have worked, a month at a time. */
export default function Hours() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { everybody } = useMemberDirectory()
  const periods = useCalendarPeriods()
  const timeZone = useTimeZone()
  const now = useMinute() * 60_000
  const today = clockIn(timeZone, new Date(now)).day
  const [month, setMonth] = useState(() => periods.monthStart(today))
  const [search, setSearch] = useState('')

  const instant = (day: string) => instantIn(timeZone, day, '00:00').toISOString()
  const [from, to] = [instant(month), instant(periods.nextMonth(month))]
  const { answer, error, reload } = useHrOperations(from, to)
  const entries = useMemo(() => {
    const avatars = new Map(everybody.map(member => [member.email, personAvatarUrl(member)]))
    return answer?.attendance.map(entry => ({ ...entry, avatarUrl: avatars.get(entry.employee_email) }))
  }, [answer, everybody])
  const isMeant = lookFor(search)
  const shown = entries
    ?.filter(({ employee_name, employee_email }) => !search || isMeant(wordsOf(`${employee_name} ${employee_email}`)))
    .map(entry => ({ ...entry, worked_minutes: minutesWithin(entry, from, to, now) }))
  const total = shown?.reduce((sum, entry) => sum + entry.worked_minutes, 0) ?? 0
  const liesWithin = ({ clock_in_at, clock_out_at }: { clock_in_at: string; clock_out_at?: string | null }) =>
    clock_in_at >= from && (clock_out_at ?? '') <= to
  const time = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  const whole = { day: 'numeric', month: 'short', ...time } as const
  const dayOf = (moment: string) => clockIn(timeZone, new Date(moment)).day

  function save() {
    const parts = shown?.map(entry => partWithin(entry, from, to, now)) ?? []
    return downloadHrCsv(`attendance-${month}.csv`, attendanceRecordsCsv(parts, language, { timeZone }))
  }

  return (
    <>
      <OwnActions />
      <div className="flex flex-wrap items-center gap-md">
        <PeriodSteps
          title={periods.monthYear(month)}
          onStep={step => setMonth(periods.shiftMonth(month, step))}
          onToday={month === periods.monthStart(today) ? undefined : () => setMonth(periods.monthStart(today))}
          labels={{ previous: t('Previous month'), next: t('Next month') }}
        />
        {(answer?.managed_member_emails.length ?? 0) > 1 && (
          <>
            <RiridaSearchInput
              value={search}
              aria-label={t('Search people')}
              placeholder={t('Search people')}
              className="ms-auto w-auto flex-[0_1_240px] max-md:flex-[1_1_180px]"
              onChange={event => setSearch(event.target.value)}
            />
            <Button variant="outline" disabled={!shown?.length} onClick={save}>
              <RiridaDownload size={16} />
              {t('Export')}
            </Button>
          </>
        )}
      </div>
      {!!error && !!answer && (
        <Notice onRetry={reload}>{t('This may be out of date: the server could not be reached.')}</Notice>
      )}
      {!shown ? (
        <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
      ) : shown.length ? (
        <div>
          <p className="pb-sm text-muted">{t('{0} in all', sayDuration(total, language))}</p>
          <LongList rows={shown} rowHeight="48px">
            {entry => (
              <div key={entry.id} className="hours-row">
                <span className="hours-who">
                  <Face name={entry.employee_name} src={entry.avatarUrl} size={28} />
                  <bdi className="truncate">{entry.employee_name}</bdi>
                </span>
                <span>
                  {formatDate(entry.clock_in_at, whole)} –{' '}
                  {entry.clock_out_at
                    ? formatDate(
                        entry.clock_out_at,
                        dayOf(entry.clock_out_at) === dayOf(entry.clock_in_at) ? time : whole,
                      )
                    : t('now')}
                </span>
                <span className="hours-length">
                  {liesWithin(entry)
                    ? sayDuration(entry.worked_minutes, language)
                    : t('{0} in this month', sayDuration(entry.worked_minutes, language))}
                </span>
              </div>
            )}
          </LongList>
        </div>
      ) : (
        <AppEmptyState
          icon={RiridaAttendance}
          title={search ? t('Nobody fits. Try another name or filter.') : t('Nobody has clocked in this month')}
          description={search ? undefined : t('Who clocks in and out finds their hours here.')}
        />
      )}
    </>
  )
}
