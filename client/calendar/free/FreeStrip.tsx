import '#client/calendar/free/free.css'
import type { CSSProperties } from 'react'
import { useText } from '#client/calendar/free/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { WorkPeriod } from '#common/calendar/workTime.ts'
import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

const HOUR_MS = 3_600_000
const SHOWN_MS = 4 * HOUR_MS

interface FreeStripProps {
  slot: WorkPeriod
  busy: readonly (WorkPeriod & { title: string })[]
  now: number
  timeZone: string
}

/** Four hours of one day around a free time. */
function windowAround({ start }: WorkPeriod, timeZone: string) {
  const { day, time } = clockIn(timeZone, new Date(start))
  const midnight = instantIn(timeZone, day, '00:00').getTime()
  const nextMidnight = instantIn(timeZone, addDays(day, 1), '00:00').getTime()
  const hour = start - Number(time.slice(3)) * 60_000
  const from = Math.max(midnight, Math.min(hour - HOUR_MS, nextMidnight - SHOWN_MS))
  return { from, to: Math.min(from + SHOWN_MS, nextMidnight) }
}

/** What lies around a free time. It runs from left to right in every language, as clocks do. */
export function FreeStrip({ slot, busy, now, timeZone }: FreeStripProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { from, to } = windowAround(slot, timeZone)
  const placeOf = (at: number) => Math.min(100, Math.max(0, ((at - from) / (to - from)) * 100))
  const between = ({ start, end }: WorkPeriod): CSSProperties => ({
    left: `${placeOf(start)}%`,
    width: `${placeOf(end) - placeOf(start)}%`,
  })
  const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
  return (
    <div dir="ltr">
      <div className="free-strip">
        {busy
          .filter(({ start, end }) => start < to && end > from)
          .map((taken, at) => (
            <span key={at} title={taken.title} style={between(taken)}>
              <span className="sr-only">{taken.title}</span>
            </span>
          ))}
        <span title={t('Free')} className="free-strip-slot" style={between(slot)}>
          <span className="sr-only">{t('Free')}</span>
        </span>
        {now > from && now < to && <i className="free-strip-now" style={{ left: `${placeOf(now)}%` }} />}
      </div>
      <p className="free-hours" aria-hidden>
        {[0, 1, 2, 3, 4].map(at => (
          <small key={at}>{formatDate(from + ((to - from) / 4) * at, clock)}</small>
        ))}
      </p>
    </div>
  )
}
