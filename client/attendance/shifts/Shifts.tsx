/*
 * Shows a week of shifts with a row for each person and a column for each day, and lets those who
 * may plan add and remove them. The week's bounds go into two requests, one for the people who may
 * be planned for and one for the shifts. The shifts are then filtered, grouped by person and
 * sorted into rows, and the newest one on show gives the dialog its day and times. Days are told
 * in the person's time zone, while moments are compared as UTC texts.
 */
import '#client/attendance/shifts/shifts.css'
import { useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useText } from '#client/attendance/copy.ts'
import { AttendanceActions } from '#client/attendance/shared/AttendanceActions.tsx'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { ShiftDialog } from '#client/attendance/shifts/ShiftDialog.tsx'
import { useHrOperations } from '#client/attendance/useHrOperations.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { PeriodSteps } from '#client/ui/calendar/PeriodSteps.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaAttendance } from '#client/ui/icons/RiridaAttendance.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personAvatarUrl, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import { addDays, type Day, isRealDay } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

type Shift = RecordOf<'EmployeeShift'>

/** Who is to work when, a week at a time. The news of a shift names its day. */
export default function Shifts() {
  const asked = useSearchParams()[0].get('day') ?? ''
  // The week is state that reads the asked day only on mount, so the key mounts it anew when the
  // address names another day. Stepping through weeks leaves the address alone, and so the key
  // too.
  return <WeekOfShifts key={asked} asked={asked} />
}

function WeekOfShifts({ asked }: { asked: Day }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { user } = useAuth()
  const { confirm } = useAppDialogs()
  const { everybody } = useMemberDirectory()
  const periods = useCalendarPeriods()
  const timeZone = useTimeZone()
  const minute = useMinute()
  // The minute counts from the epoch, so 60,000 times it is a moment in milliseconds. Today is the
  // day of that moment in the person's zone, which near midnight can differ from the UTC day.
  const today = clockIn(timeZone, new Date(minute * 60_000)).day
  // A day from the address can be any text; one that isRealDay refuses gives way to the current
  // week.
  const [week, setWeek] = useState(() => periods.weekStart(isRealDay(asked) ? asked : today))
  // Undefined while no dialog is open. An empty email means that the person is still to be picked
  // in it.
  const [planned, setPlanned] = useState<{ day: Day; email: string }>()

  // Midnight of a day in the person's zone as a UTC text. These texts have one fixed form, so
  // comparing them as texts puts them in order of time.
  const instant = (day: Day) => instantIn(timeZone, day, '00:00').toISOString()
  // The week of 2030-01-07 runs in UTC from the 7th at 00:00 to the 14th at 00:00, which is no
  // longer part of it. Counting days instead of 168 hours keeps both ends at midnight when the
  // clocks change.
  const [from, to] = [instant(week), instant(addDays(week, 7))]
  const { answer, error: isUnknown, reload: askAgain } = useHrOperations(from, to)
  // Without an answer the set is empty, so nobody can be planned for until it comes.
  const managed = useMemo(() => new Set(answer?.managed_member_emails), [answer])
  const { records, isLoading, error, reload } = useRecords(
    'EmployeeShift',
    { where: [{ field: 'starts_at', texts: [from, to], isRange: true }], sort: 'starts_at', limit: 500 },
    { isWhole: true },
  )
  const days = Array.from({ length: 7 }, (_, at) => addDays(week, at))
  const people = useMemo(() => {
    // A night between two weeks is worked on the day on which it begins. A search takes the first moment of the next week too.
    const begun = records.filter(({ starts_at }) => starts_at >= from && starts_at < to)
    // Guests work none of those to come, which wait in case they are members again.
    const guests = new Set(everybody.flatMap(({ email, is_intern }) => (is_intern && !managed.has(email) ? email : [])))
    // A shift counts as begun from the minute after its start: one at 08:00 is still to come at
    // 08:00 and past at 08:01. From then on it shows for guests too.
    const now = new Date(minute * 60_000).toISOString()
    const shown = begun.filter(({ employee_email, starts_at }) => starts_at < now || !guests.has(employee_email))
    // Only people with a shift left after both filters get a row; for others, planning starts from
    // the button above the week.
    const shiftsOf = groupBy(shown, ({ employee_email }) => employee_email)
    const { compare } = new Intl.Collator(language)
    // The reader's own row comes first: 0 - 1 gives -1 when one is theirs. Between two others the
    // difference is 0, and the names decide.
    return [...shiftsOf]
      .map(([email, shifts]) => {
        const [profile] = findProfiles(everybody, [email])
        return {
          email,
          shifts,
          name: personName(profile!),
          avatarUrl: personAvatarUrl(profile),
          isMe: email === user?.email,
        }
      })
      .toSorted((one, other) => Number(other.isMe) - Number(one.isMe) || compare(one.name, other.name))
  }, [records, everybody, managed, language, user?.email, from, to, minute])

  // The h23 cycle writes midnight as 00:00 and not as 24:00.
  const time = (moment: string) => formatDate(moment, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  const sayTimes = ({ starts_at, ends_at }: Shift) => `${time(starts_at)} – ${time(ends_at)}`
  // The zone must be the one that the week's bounds use, or a shift could miss its column: 23:30
  // UTC on the 10th belongs to the 11th one hour ahead.
  const dayOf = ({ starts_at }: Shift) => clockIn(timeZone, new Date(starts_at)).day

  // Nothing is sent before the person confirms. The shift is not taken out of the rows here, but
  // stays until the records change.
  async function remove(shift: Shift, name: string) {
    const sure = await confirm({
      title: t('Remove this shift?'),
      emphasis: <bdi>{name}</bdi>,
      description: `${formatDate(shift.starts_at)}, ${sayTimes(shift)}`,
      confirmLabel: t('Remove'),
      tone: 'danger',
    })
    if (sure)
      await attempt(() => wellbeingApi.deleteEmployeeShift({ shift_id: shift.id }), {
        failed: t('The shift was not removed'),
      })
  }

  // Most people plan one day after the other, with the same few times.
  const last = people
    .flatMap(({ shifts }) => shifts)
    .toSorted((one, other) => (one.created_date < other.created_date ? 1 : -1))[0]
  // The latest of the week's first day, today and the day of the newest shift on show. In the week
  // of 7 January, with today the 9th and that shift on the 10th, it is the 10th; in an earlier
  // week today wins, so no past day is proposed. Days sort as texts because they begin with the
  // year, and the list holds at least two, so the last one exists.
  const firstDay = [week, today, ...(last ? [dayOf(last)] : [])].sort().at(-1)!
  const canPlan = managed.size > 0
  // One button for two places: above the rows when there are some, else in the empty state, so it
  // does not show twice.
  const plan = canPlan && (
    <Button onClick={() => setPlanned({ day: firstDay, email: '' })}>
      <RiridaPlus size={16} />
      {t('Plan a shift')}
    </Button>
  )
  // Rows that are there stay on show while loading or after an error; the loader takes their place
  // only when there are none. In the same way, the notice about planning rights shows only without
  // an answer. The dialog reads the answer without a check: its state is set only by buttons that
  // need managed people, and it relies on the answer staying there while it is open.
  return (
    <>
      <AttendanceActions>{people.length > 0 && plan}</AttendanceActions>
      <PeriodSteps
        title={periods.range(week, addDays(week, 6))}
        onStep={step => setWeek(addDays(week, 7 * step))}
        onToday={week === periods.weekStart(today) ? undefined : () => setWeek(periods.weekStart(today))}
        labels={{ previous: t('Previous week'), next: t('Next week') }}
      />
      {!!isUnknown && !answer && (
        <Notice onRetry={askAgain}>{t('Nobody could find out for whom you may plan shifts.')}</Notice>
      )}
      {!people.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : people.length ? (
        <div className="shifts ririda-quiet-scroll">
          <div className="shift-row shift-head" aria-hidden>
            <span />
            {days.map(day => (
              <span key={day} className={day === today ? 'is-today' : undefined}>
                <small>{periods.weekday(day)}</small> {periods.day(day)}
              </span>
            ))}
          </div>
          <LongList rows={people} rowHeight="48px">
            {({ email, name, avatarUrl, shifts, isMe }) => (
              <section key={email} aria-label={name} className="shift-row">
                <span className="shift-who">
                  <Face name={name} src={avatarUrl} size={24} />
                  <bdi className="truncate">{name}</bdi>
                  {isMe && <small>{t('You')}</small>}
                </span>
                {days.map(day => (
                  <div key={day} className="shift-day" data-day={`${periods.weekday(day)} ${periods.shortDate(day)}`}>
                    {shifts
                      .filter(shift => dayOf(shift) === day)
                      .map(shift => (
                        <span key={shift.id} className="shift">
                          <span className="sr-only">{periods.longDate(day)}</span>
                          <b>{sayTimes(shift)}</b>
                          {shift.role && <bdi className="truncate">{shift.role}</bdi>}
                          {managed.has(email) && (
                            <RiridaIconButton
                              label={`${t('Remove')}: ${name}, ${sayTimes(shift)}`}
                              onClick={() => void remove(shift, name)}
                            >
                              <RiridaClose size={14} />
                            </RiridaIconButton>
                          )}
                        </span>
                      ))}
                    {managed.has(email) && !shifts.some(shift => dayOf(shift) === day) && (
                      <button
                        type="button"
                        aria-label={`${t('Plan a shift')}: ${name}, ${periods.longDate(day)}`}
                        className="shift-add"
                        onClick={() => setPlanned({ day, email })}
                      >
                        <RiridaPlus size={14} />
                      </button>
                    )}
                  </div>
                ))}
              </section>
            )}
          </LongList>
        </div>
      ) : (
        <AppEmptyState
          icon={RiridaAttendance}
          title={t('No shifts this week')}
          description={t('Without shifts, people work when the workspace does.')}
          action={plan}
        />
      )}
      {planned && (
        <ShiftDialog
          {...planned}
          like={last}
          managed={answer!.managed_member_emails}
          onClose={() => setPlanned(undefined)}
        />
      )}
    </>
  )
}
