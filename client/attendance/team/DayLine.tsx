/*
 * Draws somebody's bars along a line of hours, and tells the same times in a tooltip and to screen
 * readers. placeOn turns each moment into a place on the line, which reaches the styles as --from
 * and --to. Bars of several rows can be compared only when those rows get the same line.
 */
import type { CSSProperties } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { type Bar, placeOn } from '#client/attendance/team/dayLine.ts'
import { useDates } from '#client/core/text/useDates.ts'
import type { WorkPeriod } from '#common/calendar/workTime.ts'

interface DayLineProps {
  bars: readonly Bar[]
  line: WorkPeriod
  now: number
}

/**
 * With one argument both ends are the same place, as for the mark of now or an hour.
 */
export const placeStyle = (from: number, to = from) => ({ '--from': from, '--to': to }) as CSSProperties

/** Somebody's day: hollow is planned, filled is worked, hatched is leave, and the ember is now. */
export function DayLine({ bars, line, now }: DayLineProps) {
  const t = useText()
  const { formatDate } = useDates()
  const words = { planned: t('Planned'), worked: t('Worked'), leave: t('On leave') }
  const time = (at: number) => formatDate(at, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  const said = bars.map(({ kind, start, end }) => `${words[kind]}: ${time(start)} – ${time(end)}`)
  return (
    <div className="day-line" title={said.join('\n') || undefined}>
      {bars.map(({ kind, start, end }) => (
        <i
          key={`${kind} ${start}`}
          className={`day-bar day-bar--${kind}`}
          style={placeStyle(placeOn(line, start), placeOn(line, end))}
        />
      ))}
      {now > line.start && now < line.end && <i className="day-now" style={placeStyle(placeOn(line, now))} />}
      <span className="sr-only">{said.join(', ')}</span>
    </div>
  )
}
