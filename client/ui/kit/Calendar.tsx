/*
 * Shows one month as a grid of days to pick from, in the Persian or the Gregorian calendar. The
 * caller owns the chosen day; the calendar itself keeps only the day that was reached, which
 * decides both the visible month and the single tab stop. Keys, month buttons, the two lists and
 * clicks on days all move it through `reach`, which reports a new month before it moves. Only a
 * click on a day selects it. All reckoning in months and weeks is left to the periods object,
 * which is made anew when the language or the system changes.
 */
import './Calendar.css'
import { type CSSProperties, type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/kit/copy.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger } from '#client/ui/kit/Select.tsx'
import {
  type CalendarPeriods,
  type CalendarSystem,
  createCalendarPeriods,
  readDay,
} from '#common/calendar/calendarPeriods.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

interface CalendarProps {
  /**
   * With null no day is marked, and the calendar opens on today.
   */
  value: Day | null
  /** Without it that of this device. */
  today?: Day
  onSelect: (day: Day) => void
  /** Without it Persian pages get the Persian calendar, others the Gregorian one. */
  system?: CalendarSystem
  /**
   * Such a day refuses clicks, but the arrow keys still pass over it and can rest on it.
   */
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
  // The function runs on the first render only, so this day stays the same as long as the calendar
  // is mounted.
  const [ownToday] = useState(() => new Date().toLocaleDateString('sv')) // Swedes write days as "2025-12-15"
  const { today = ownToday } = props
  // Begins at the value, but does not follow it: a value that changes later moves the mark and not
  // the visible month.
  const [reached, setReached] = useState(value ?? today) // where the keyboard is
  const grid = useRef<HTMLTableElement>(null)
  // Tells the effect below that a key caused the move. After a click on a month button the focus
  // has to stay on that button, so that it can be pressed again.
  const isByKey = useRef(false)

  useEffect(() => {
    // This has to wait for the render, because only then does the newly reached day have tabindex
    // 0. Before it, the query would find the old day.
    if (isByKey.current) grid.current!.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
    isByKey.current = false
  }, [reached])

  // `end` is the first day of the next month, not the last of this one. Hence the grid takes days
  // before it, and the next button and PageDown go right to it.
  const { start, end } = periods.visibleMonth(reached)
  const reach = (day: Day) => {
    const month = periods.monthStart(day)
    // Compared with the month in sight, so a move within the month is not reported.
    if (month !== start) onMonthChange?.(month)
    setReached(day)
  }
  const move = (event: KeyboardEvent) => {
    // Persian pages run from right to left, so there ArrowRight goes one day back and ArrowLeft
    // one ahead.
    const ahead = language === 'fa' ? -1 : 1
    const weekStart = periods.weekStart(reached)
    // All targets are worked out, and the name of the key picks one. The weekly moves may leave
    // the month, and `reach` then brings the other one into sight.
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
    // Other keys, such as Tab and Enter, keep their usual effect.
    if (!day) return
    // Otherwise the arrows, Home, End and the page keys would scroll the page too.
    event.preventDefault()
    isByKey.current = true
    reach(day)
  }

  const days = periods.gridDays(reached)
  // Cuts the days into rows of seven. Of 35 days the filter keeps those at 0, 7, 14, 21 and 28,
  // which makes five rows, and row 1 takes the days at 7 to 13.
  const weeks = days.filter((_, at) => at % 7 === 0).map((_, week) => days.slice(week * 7, week * 7 + 7))
  // The heading writes the weekdays of the first row, so it begins with the same weekday as the
  // grid.
  const write = (day: Day, weekday: 'long' | 'narrow') =>
    formatDate(day, language, { weekday, calendar: periods.calendar })
  return (
    <div className={classNames('rd-calendar', className)}>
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
                      aria-label={joinFacts([periods.longDate(day), dayNote?.(day)])}
                      title={dayNote?.(day)}
                      data-noted={!!dayNote?.(day) || undefined}
                      aria-current={day === today ? 'date' : undefined}
                      aria-disabled={isDisabled?.(day)}
                      style={dayStyle?.(day)}
                      onClick={() => {
                        // `aria-disabled` only announces the state and does not stop a click as
                        // `disabled` would. In return the day can still hold the focus.
                        if (isDisabled?.(day)) return
                        // Moves the tab stop to the clicked day, so that the arrow keys go on from
                        // there.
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
      <output className="sr-only">{periods.monthYear(reached)}</output>
      <MonthAndYear day={reached} today={today} periods={periods} onChange={reach} />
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

/** How far the years go: to whoever is oldest, and as far as anybody plans. */
const [YEARS_BACK, YEARS_AHEAD] = [120, 30]

interface MonthAndYearProps {
  day: Day
  today: Day
  periods: CalendarPeriods
  /** Gets the first day of the month that was chosen. */
  onChange: (firstDay: Day) => void
}

/** The name of the month. Its two words open the other months, and the years. */
function MonthAndYear({ day, today, periods, onChange }: MonthAndYearProps) {
  const t = useText()
  const { language } = useLanguage()
  const [year, month] = readDay(day, periods.calendar)
  const [thisYear] = readDay(today, periods.calendar)
  // The list stretches to hold the visible year. If this year is 2025 it runs from 1905 to 2055,
  // which is 151 years; with 1890 in sight it begins at 1890.
  const first = Math.min(year, thisYear - YEARS_BACK)
  const years = Array.from({ length: Math.max(year, thisYear + YEARS_AHEAD) - first + 1 }, (_, at) => first + at)
  const write = (year: number) => (language === 'fa' ? toPersianDigits(`${year}`) : `${year}`)
  // Both lists answer with a shift in months: from month 3 to month 7 it is 4, and from 2025 to
  // 2023 it is -24.
  return (
    <span className="rd-calendar-month">
      <Choice
        label={t('Month')}
        value={month}
        options={() => periods.yearMonths(day).map((start, at) => [at + 1, periods.month(start)])}
        onChange={next => onChange(periods.shiftMonth(day, next - month))}
      >
        {periods.month(day)}
      </Choice>
      <Choice
        label={t('Year')}
        value={year}
        options={() => years.map(year => [year, write(year)])}
        onChange={next => onChange(periods.shiftMonth(day, (next - year) * 12))}
      >
        {write(year)}
      </Choice>
    </span>
  )
}

interface ChoiceProps {
  label: string
  value: number
  /** They are written once somebody opens them. */
  options: () => [value: number, text: string][]
  onChange: (value: number) => void
  /**
   * A string and not any node, because it is also written into the `aria-label` of the trigger.
   */
  children: string
}

/**
 * Select deals in strings, so the number is written out for it and read back. The open state is
 * held here so that the options, which may be over a hundred years, are made only while the list
 * is open.
 */
function Choice({ label, value, options, onChange, children }: ChoiceProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Select open={isOpen} onOpenChange={setIsOpen} value={`${value}`} onValueChange={next => onChange(Number(next))}>
      <SelectTrigger aria-label={`${label}: ${children}`}>{children}</SelectTrigger>
      <SelectContent>
        {isOpen &&
          options().map(([key, text]) => (
            <SelectItem key={key} value={`${key}`}>
              {text}
            </SelectItem>
          ))}
      </SelectContent>
    </Select>
  )
}
