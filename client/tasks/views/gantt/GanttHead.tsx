/*
 * Draws the head of a chart: a bar with the name of the period, the ways to move it and the choice
 * of a scale, and below it an axis of days. It keeps no state, so a click only calls back, and the
 * new scale or period comes in again through the props. The days on the axis come from daysToName,
 * which also marks the minor ones.
 */
import type { ReactNode } from 'react'
import { useText } from '#client/tasks/views/gantt/copy.ts'
import {
  GANTT_SCALES,
  ganttRangeTicks,
  type GanttPeriod,
  type GanttScale,
  periodLength,
} from '#client/tasks/views/gantt/ganttPeriod.ts'
import { PeriodBar } from '#client/tasks/views/PeriodBar.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import type { CalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'

interface GanttHeadProps {
  calendar: CalendarPeriods
  scale: GanttScale
  period: GanttPeriod
  today: Day
  onScaleChange: (scale: GanttScale) => void
  onMove: (direction: 1 | -1) => void
  onToday: () => void
  /** What else can be set. */
  children?: ReactNode
}

/** Which time a chart shows, and the days above it. It stays in sight. */
export function GanttHead({ calendar, scale, period, today, children, ...actions }: GanttHeadProps) {
  const t = useText()
  const { onScaleChange, onMove, onToday } = actions
  // The options below look up their labels here, so a new scale in GANTT_SCALES needs a name too.
  const names = { week: t('Week'), month: t('Month'), quarter: t('Quarter') }
  // Only the scale of a month is titled with month and year. The others show the range from the
  // first to the last day of the period.
  return (
    <div className="gantt-head">
      <PeriodBar
        title={scale === 'month' ? calendar.monthYear(period.start) : calendar.range(period.start, period.end)}
        labels={{ earlier: t('Earlier period'), later: t('Later period') }}
        onMove={onMove}
        onToday={onToday}
      >
        {children}
        <SegmentedControl
          size="sm"
          ariaLabel={t('Period')}
          value={scale}
          onValueChange={onScaleChange}
          options={GANTT_SCALES.map(value => ({ value, label: names[value] }))}
        />
      </PeriodBar>
      <div className="gantt-axis" aria-hidden>
        <div className="gantt-days">
          {daysToName(scale, period).map(({ day, isMinor }) => (
            <span key={day} className={classNames(day === today && 'is-today', isMinor && 'is-minor')}>
              {scale === 'week' && <span>{calendar.weekday(day)}</span>}
              {scale === 'quarter' ? calendar.shortDate(day) : calendar.day(day)}
            </span>
          ))}
        </div>
      </div>
    </div>
  )
}

/** Minor ones are named only where there is room. */
function daysToName(scale: GanttScale, period: GanttPeriod) {
  // These ticks are the days that matter most, and what is minor depends on the scale.
  const { days } = ganttRangeTicks(period)
  // A quarter names its ticks alone, and every second one is minor: of four ticks, those at 1 and
  // 3.
  if (scale === 'quarter') return days.map((day, at) => ({ day, isMinor: at % 2 === 1 }))
  // The other scales name each day of the period. A length of 7 gives the steps 0 to 6, so the
  // start is the first day itself.
  return Array.from({ length: periodLength(period) }, (_, at) => {
    const day = addDays(period.start, at)
    // Days are text, so includes finds an equal day that was computed separately.
    return { day, isMinor: !days.includes(day) }
  })
}
