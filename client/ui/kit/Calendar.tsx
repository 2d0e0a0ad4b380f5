import './Calendar.css'
import { type CSSProperties, type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { type CalendarSystem, createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'

interface CalendarProps {
  value: Day | null
  onSelect: (day: Day) => void
  /** Without it Persian pages get the Persian calendar, others the Gregorian one. */
  system?: CalendarSystem
  isDisabled?: (day: Day) => boolean
  /** For what a single day can not show, such as a range. */
  dayStyle?: (day: Day) => CSSProperties
  /** What there is on a day, such as "3 events". Such days have a dot. */
  dayNote?: (day: Day) => string | undefined
  /** Gets the first day of the month that comes into sight. */
  onMonthChange?: (firstDay: Day) => void
  className?: string
}

/** One month, to pick a day from. */
export function Calendar(props: CalendarProps) {
  const t = useText()
  const { language } = useLanguage()
  const { value, onSelect, isDisabled, dayStyle, dayNote, onMonthChange, className } = props
  const { system = language === 'fa' ? 'jalali' : 'gregorian' } = props
  const periods = useMemo(() => createCalendarPeriods(language, system), [language, system])
  const [today] = useState(() => new Date().toLocaleDateString('sv')) // Swedes write days as "2025-12-15"
  const [reached, setReached] = useState(value ?? today) // where the keyboard is
  const grid = useRef<HTMLTableElement>(null)
  const isByKey = useRef(false)

  useEffect(() => {
    if (isByKey.current) grid.current!.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
    isByKey.current = false
  }, [reached])

  const { start, end } = periods.visibleMonth(reached)
  const reach = (day: Day) => {
    const month = periods.monthStart(day)
    if (month !== start) onMonthChange?.(month)
    setReached(day)
  }
  const move = (event: KeyboardEvent) => {
    const ahead = language === 'fa' ? -1 : 1
    const weekStart = periods.weekStart(reached)
    const day = {
      ArrowRight: addDays(reached, ahead),
      ArrowLeft: addDays(reached, -ahead),
      ArrowDown: addDays(reached, 7),
      ArrowUp: addDays(reached, -7),
      Home: weekStart,
      End: addDays(weekStart, 6),
      PageDown: end,
      PageUp: periods.shiftMonth(reached, -1),
    }[event.key]
    if (!day) return
    event.preventDefault()
    isByKey.current = true
    reach(day)
  }

  const days = periods.gridDays(reached)
  const weeks = days.filter((_, at) => at % 7 === 0).map((_, week) => days.slice(week * 7, week * 7 + 7))
  const write = (day: Day, weekday: 'long' | 'narrow') =>
    formatDate(day, language, { weekday, calendar: periods.calendar })
  return (
    <div className={classNames('rd-calendar', className)}>
      <output>{periods.monthYear(reached)}</output>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-to-interactive-role -- keys move over it as over a grid */}
      <table role="grid" ref={grid} onKeyDown={move}>
        <thead>
          <tr>
            {weeks[0]!.map(day => (
              <th key={day} scope="col" aria-label={write(day, 'long')}>
                {write(day, 'narrow')}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map(week => (
            <tr key={week[0]}>
              {week.map(day =>
                day >= start && day < end ? (
                  <td key={day} aria-selected={day === value}>
                    <button
                      type="button"
                      tabIndex={day === reached ? 0 : -1}
                      aria-label={[periods.longDate(day), dayNote?.(day)].filter(Boolean).join(' · ')}
                      title={dayNote?.(day)}
                      data-noted={!!dayNote?.(day) || undefined}
                      aria-current={day === today ? 'date' : undefined}
                      aria-disabled={isDisabled?.(day)}
                      style={dayStyle?.(day)}
                      onClick={() => {
                        if (isDisabled?.(day)) return
                        reach(day)
                        onSelect(day)
                      }}
                      className="rd-calendar-day"
                    >
                      {periods.day(day)}
                    </button>
                  </td>
                ) : (
                  <td key={day}>&nbsp;</td>
                ),
              )}
            </tr>
          ))}
        </tbody>
      </table>
      {/* Last, so that a popover gives the focus to the day. */}
      <div>
        <RiridaIconButton label={t('Previous month')} onClick={() => reach(periods.shiftMonth(reached, -1))}>
          <ChevronRightGlyph className="ltr:-scale-x-100" />
        </RiridaIconButton>
        <RiridaIconButton label={t('Next month')} onClick={() => reach(end)}>
          <ChevronRightGlyph className="rtl:-scale-x-100" />
        </RiridaIconButton>
      </div>
    </div>
  )
}
