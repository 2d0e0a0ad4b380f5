import { useState } from 'react'
import { useText } from '#client/attendance/leave/copy.ts'
import { useAbsences } from '#client/attendance/leave/useLeaveLists.ts'
import { useWorkdays } from '#client/automations/shared/schedule/useWorkdays.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Absence, ShownLeave } from '#common/attendance/leave/functions.ts'
import type { LeaveTime } from '#common/attendance/leave/records.ts'
import { isWorkday } from '#common/calendar/workSchedule.ts'
import { addDays, type Day, daysBetween, toDayKey } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { formatLeaveRange } from '#common/core/text/activity/leave.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

const DAYS = 28
const MOST_ROWS = 12

/** The columns of a leave, from 1 on, among so many days. */
function columnsOf({ daily_start_date, daily_end_date, start_date, end_date }: LeaveTime, first: Day) {
  const start = daily_start_date ?? toDayKey(new Date(start_date))
  const end = daily_end_date ?? toDayKey(new Date(Date.parse(end_date) - 1))
  return [Math.max(daysBetween(first, start), 0) + 1, Math.min(daysBetween(first, end), DAYS - 1) + 2] as const
}

/** The leave of the next four weeks, one line for each person. What the person is asked about, or asks for, stands among it. */
export function WhoIsAway({ asked }: { asked: readonly ShownLeave[] }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate, place } = useDates()
  const today = useToday()
  const schedule = useWorkdays()
  const first = useCalendarPeriods().weekStart(today)
  const last = addDays(first, DAYS)
  const [from, to] = [first, last].map(day => new Date(`${day}T00:00`).toISOString())
  const { answer, error, reload } = useAbsences(from!, to!)
  const { members } = useMemberDirectory()
  const [isWhole, setIsWhole] = useState(false)

  const isNear = ({ start_date, end_date }: LeaveTime) => start_date < to! && end_date > from!
  const bars = [
    ...asked.filter(isNear).map(leave => ({ ...leave, isAsked: true })),
    ...(answer?.leave ?? []).map((leave: Absence) => ({ ...leave, isAsked: false })),
  ]
  const rows = [...groupBy(bars, ({ user_email }) => user_email)]
  const nameOf = (email: string) =>
    members.find(member => member.email === email)?.full_name ||
    asked.find(({ user_email }) => user_email === email)?.user_name ||
    email
  const days = Array.from({ length: DAYS }, (_, at) => addDays(first, at))

  return (
    <section>
      <div className="leave-title">
        <h2>{t('Who is away')}</h2>
        <p>{t('next four weeks')}</p>
        <p className="leave-legend">
          <span>
            <i className="leave-bar" /> {t('Approved')}
          </span>
          {bars.some(({ isAsked }) => isAsked) && (
            <span>
              <i className="leave-bar leave-bar--asked" /> {t('Asked for')}
            </span>
          )}
        </p>
      </div>
      {!!error && !answer && <Notice onRetry={reload}>{t('It is not known who is away.')}</Notice>}
      {answer && !rows.length && <p className="leave-none">{t('Nobody is on leave in these weeks.')}</p>}
      {rows.length > 0 && (
        <div className="leave-away">
          <div className="leave-line" aria-hidden>
            <span />
            {days.map(day => (
              <span
                key={day}
                className="leave-day"
                data-off={!isWorkday(schedule, day) || undefined}
                data-today={day === today || undefined}
              >
                <small>{formatDate(day, { weekday: 'narrow' })}</small>
                {formatDate(day, { day: 'numeric' })}
              </span>
            ))}
          </div>
          <ul>
            {(isWhole ? rows : rows.slice(0, MOST_ROWS)).map(([email, own]) => (
              <li key={email} className="leave-line">
                <bdi className="truncate">{nameOf(email)}</bdi>
                {own.map(leave => {
                  const [start, end] = columnsOf(leave, first)
                  const when = formatLeaveRange(leave, language, place)
                  return (
                    <span
                      key={leave.start_date}
                      className={`leave-bar ${leave.isAsked ? 'leave-bar--asked' : ''}`}
                      style={{ gridColumn: `${start + 1} / ${end + 1}` }}
                      title={joinFacts([when, leave.public_reason])}
                    >
                      <span className="sr-only">
                        {when}, {leave.isAsked ? t('Asked for') : t('Approved')}
                      </span>
                    </span>
                  )
                })}
              </li>
            ))}
          </ul>
        </div>
      )}
      {!isWhole && rows.length > MOST_ROWS && (
        <Button variant="link" onClick={() => setIsWhole(true)}>
          {t('Show all {0}', rows.length)}
        </Button>
      )}
    </section>
  )
}
