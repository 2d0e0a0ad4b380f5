/*
 * Lets people pick a period in a popover with two calendars, or a single day in a day picker. The
 * days belong to the parent, which gets both of them with each change. Outside, "" means no day,
 * while the calendars and their helpers work with null, so values are converted on the way in and
 * out.
 */
import { type ReactNode, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { planDateRangePick, type RangeField, rangeDayStyle } from '#client/ui/editors/dateRange.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { DualCalendar } from '#client/ui/editors/DualCalendar.tsx'
import { RiridaCalendarRange } from '#client/ui/icons/RiridaCalendarRange.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { Day } from '#common/core/days.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

interface PlanningDateRangeProps {
  /** Empty for none. */
  from: Day
  to: Day
  onChange: (range: { from: Day; to: Day }) => void
  /** Asks only for the day by which something is to be done: `to`. */
  singleDate?: boolean
  disabled?: boolean
}

/** The period of which a plan or a report is about. */
export function PlanningDateRange({ from, to, onChange, singleDate = false, disabled }: PlanningDateRangeProps) {
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const [isOpen, setIsOpen] = useState(false)
  const say = planningLabelFor(language)
  // A missing end shows as "…", so a period with just a start reads as its day, a dash and "…".
  // With neither day the trigger shows the label alone.
  const days = (singleDate ? [to] : [from, to]).map(day => (day ? formatDate(day) : '…'))
  const label = say(singleDate ? 'forecast' : 'period')
  const trigger = (
    <Button variant="outline" disabled={disabled}>
      <RiridaCalendarRange size={16} aria-hidden />
      {from || to ? `${label} · ${days.join(' – ')}` : label}
    </Button>
  )
  // A single day is always given back as `to`, with `from` emptied, and a cleared day becomes "".
  if (singleDate)
    return (
      <DayPicker label={label} value={to || null} onChange={day => onChange({ from: '', to: day ?? '' })}>
        {trigger}
      </DayPicker>
    )
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>{trigger}</PopoverTrigger>
      <PopoverContent aria-label={label}>
        <PeriodCalendar from={from} to={to} onChange={onChange}>
          {(from || to) && (
            <Button
              variant="ghost"
              size="sm"
              onClick={() => {
                // Both days go in one change, so the parent never sees half a period.
                onChange({ from: '', to: '' })
                setIsOpen(false)
              }}
            >
              {say('clear')}
            </Button>
          )}
        </PeriodCalendar>
      </PopoverContent>
    </Popover>
  )
}

function PeriodCalendar({ from, to, onChange, children }: PlanningDateRangeProps & { children: ReactNode }) {
  // The first pick sets the start, and later ones the end, because each pick moves on to due_date.
  // The calendar opens at the day of the current field, or at the other day if that one is
  // missing.
  const [field, setField] = useState<RangeField>('start_date')
  const range = { start_date: from || null, due_date: to || null }
  return (
    <DualCalendar
      value={range[field] ?? range.start_date ?? range.due_date}
      dayStyle={day => rangeDayStyle(day, range)}
      onSelect={day => {
        // What the helper returns is laid over the current range, so a day that it leaves out
        // stays as it is.
        const next = { ...range, ...planDateRangePick(field, day, range) }
        onChange({ from: next.start_date ?? '', to: next.due_date ?? '' })
        setField('due_date')
      }}
    >
      {children}
    </DualCalendar>
  )
}
