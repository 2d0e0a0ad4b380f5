import './Calendar.css'
import { type CSSProperties, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import {
  addMonths,
  type CalendarSystem,
  dayFormat,
  dayOfWeek,
  monthStart,
  monthWeeks,
} from '#client/ui/kit/monthGrid.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { addDays, type Day } from '#common/core/days.ts'

interface CalendarProps {
  value: Day | null
  onSelect: (day: Day) => void
  /** Without it Persian pages get the Persian calendar, others the Gregorian one. */
  system?: CalendarSystem
  language?: string
  isDisabled?: (day: Day) => boolean
  /** For what a single day can not show, such as a range. */
  dayStyle?: (day: Day) => CSSProperties
  /** Gets the first day of the month that comes into sight. */
  onMonthChange?: (firstDay: Day) => void
  className?: string
}

/** One month, to pick a day from. */
export function Calendar(props: CalendarProps) {
  const t = useText()
  const spoken = useLanguage().language
  const { value, onSelect, language = spoken, isDisabled, dayStyle, onMonthChange, className } = props
  const { system = language === 'fa' ? 'jalali' : 'gregorian' } = props
  const [today] = useState(() => new Date().toLocaleDateString('sv')) // Swedes write days as "2025-12-15"
  const [reached, setReached] = useState(value ?? today) // where the keyboard is
  const grid = useRef<HTMLTableElement>(null)
  const isByKey = useRef(false)

  useEffect(() => {
    if (isByKey.current) grid.current!.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
    isByKey.current = false
  }, [reached])

  const reach = (day: Day) => {
    if (monthStart(day, system) !== monthStart(reached, system)) onMonthChange?.(monthStart(day, system))
    setReached(day)
  }
  const move = (event: KeyboardEvent) => {
    const ahead = spoken === 'fa' ? -1 : 1
    const sinceWeekBegan = dayOfWeek(reached, system)
    const days = {
      ArrowRight: ahead,
      ArrowLeft: -ahead,
      ArrowDown: 7,
      ArrowUp: -7,
      Home: -sinceWeekBegan,
      End: 6 - sinceWeekBegan,
    }[event.key]
    const months = { PageDown: 1, PageUp: -1 }[event.key]
    if (days === undefined && !months) return
    event.preventDefault()
    isByKey.current = true
    reach(months ? addMonths(reached, months, system) : addDays(reached, days!))
  }

  const weeks = monthWeeks(reached, system)
  const write = (options: Intl.DateTimeFormatOptions) => dayFormat(language, system, options)
  const [number, month, year] = [write({ day: 'numeric' }), write({ month: 'long' }), write({ year: 'numeric' })]
  const [weekday, initial] = [write({ weekday: 'long' }), write({ weekday: 'narrow' })]
  return (
    <div className={classNames('rd-calendar', className)}>
      <output>
        {month(reached)} {year(reached)}
      </output>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-to-interactive-role -- keys move over it as over a grid */}
      <table role="grid" ref={grid} onKeyDown={move}>
        <thead>
          <tr>
            {weeks[1]!.map(day => (
              <th key={day} scope="col" aria-label={weekday(day!)}>
                {initial(day!)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map((week, at) => (
            <tr key={at}>
              {week.map((day, weekdayAt) =>
                day ? (
                  <td key={day} aria-selected={day === value}>
                    <button
                      type="button"
                      tabIndex={day === reached ? 0 : -1}
                      aria-label={`${weekday(day)} ${number(day)} ${month(day)} ${year(day)}`}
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
                      {number(day)}
                    </button>
                  </td>
                ) : (
                  <td key={weekdayAt}>&nbsp;</td>
                ),
              )}
            </tr>
          ))}
        </tbody>
      </table>
      {/* Last, so that a popover gives the focus to the day. */}
      <div>
        <RiridaIconButton label={t('Previous month')} onClick={() => reach(addMonths(reached, -1, system))}>
          <ChevronRightGlyph className="ltr:-scale-x-100" />
        </RiridaIconButton>
        <RiridaIconButton label={t('Next month')} onClick={() => reach(addMonths(reached, 1, system))}>
          <ChevronRightGlyph className="rtl:-scale-x-100" />
        </RiridaIconButton>
      </div>
    </div>
  )
}
