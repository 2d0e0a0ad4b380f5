import '#client/crm/operations/operations.css'
import { ScheduleTimeSelect } from '#client/calendar/shared/ScheduleTimeSelect.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { useWeekdays } from '#client/crm/operations/useWeekdays.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { mostHolidays } from '#common/calendar/workSchedule.ts'
import type { DayHours, WorkCalendar } from '#common/calendar/workTime.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { captureCalendar, type ServiceCalendar, usualHours } from '#common/crm/operations/serviceGoals.ts'

type Weekly = Extract<WorkCalendar, { mode: 'WEEKLY' }>

interface ServiceCalendarEditorProps {
  value: ServiceCalendar
  onChange: (calendar: ServiceCalendar) => void
  /** Where hours of its own are meant. */
  timezone: string
}

/** In which hours service time runs: those of the workspace, some for each day, or all. */
export function ServiceCalendarEditor({ value, onChange, timezone }: ServiceCalendarEditorProps) {
  const t = useText()
  const [schedule] = useRecords('WorkspaceSchedule', { limit: 1 }).records
  function choose(mode: ServiceCalendar['mode']) {
    if (mode === 'WORKSPACE') onChange({ mode })
    else if (mode === 'ALWAYS') onChange({ mode, timezone })
    // They begin as those of the workspace, free days included.
    else onChange(captureCalendar({ mode: 'WORKSPACE' }, schedule, { timezone, at: new Date().toISOString() }))
  }
  return (
    <div className="grid gap-sm">
      <ChoiceField
        label={t('Service hours')}
        value={value.mode}
        onChange={choose}
        options={[
          ['WORKSPACE', t('The workspace’s working hours')],
          ['WEEKLY', t('Hours of its own')],
          ['ALWAYS', t('Open 24 hours every day')],
        ]}
      />
      {value.mode === 'WEEKLY' && (
        <>
          <WeekFields value={value} onChange={onChange} />
          <ExceptionFields value={value} onChange={onChange} />
        </>
      )}
    </div>
  )
}

interface WeeklyProps {
  value: Weekly
  onChange: (calendar: Weekly) => void
}

function WeekFields({ value, onChange }: WeeklyProps) {
  const t = useText()
  const weekdays = useWeekdays()
  const setDay = (day: number, hours?: DayHours) => {
    const others = value.weekly.filter(each => each.day !== day)
    const weekly = hours ? [...others, { day, ...hours }].toSorted((one, other) => one.day - other.day) : others
    onChange({ ...value, weekly })
  }
  return (
    <fieldset aria-label={t('Service hours')} className="grid gap-xs">
      {weekdays.map(({ day, name }) => {
        const hours = value.weekly.find(each => each.day === day)
        return (
          <div key={day} className="service-day">
            <Checkbox checked={!!hours} onCheckedChange={isOpen => setDay(day, isOpen ? usualHours : undefined)}>
              {name}
            </Checkbox>
            {hours ? (
              <HoursFields name={name} value={hours} onChange={next => setDay(day, next)} />
            ) : (
              <span className="text-muted">{t('Closed')}</span>
            )}
          </div>
        )
      })}
    </fieldset>
  )
}

interface HoursFieldsProps {
  /** The day, for those who do not see what stands beside it. */
  name: string
  value: DayHours
  onChange: (hours: DayHours) => void
}

function HoursFields({ name, value: { start, end }, onChange }: HoursFieldsProps) {
  const t = useText()
  return (
    <span className="service-hours">
      <ScheduleTimeSelect
        aria-label={t('{0}: opens at', name)}
        value={start}
        onChange={start => onChange({ start, end })}
      />
      –
      <ScheduleTimeSelect
        isEnd
        aria-label={t('{0}: closes at', name)}
        value={end}
        onChange={end => onChange({ start, end })}
      />
    </span>
  )
}

function ExceptionFields({ value, onChange }: WeeklyProps) {
  const t = useText()
  const { dateOnly, dayOf } = useCrmFormatters()
  const { exceptions } = value
  const taken = exceptions.map(({ date }) => date)
  const change = (next: typeof exceptions) =>
    onChange({ ...value, exceptions: next.toSorted((one, other) => one.date.localeCompare(other.date)) })
  function add() {
    const free = (day: Day): Day => (taken.includes(day) ? free(addDays(day, 1)) : day)
    change([...exceptions, { date: free(addDays(dayOf(Date.now()), 1)), hours: null }])
  }
  return (
    <fieldset className="grid justify-items-start gap-xs">
      <legend className="sr-only">{t('Date exceptions')}</legend>
      {exceptions.map((exception, at) => {
        const { date, hours } = exception
        const name = dateOnly(date)
        const replace = (next: typeof exception) => change(exceptions.with(at, next))
        return (
          <div key={date} className="service-day">
            <DayPicker
              label={t('Date exceptions')}
              value={date}
              required
              onChange={day => day && !taken.includes(day) && replace({ ...exception, date: day })}
            >
              <Button type="button" variant="outline" size="sm">
                {name}
              </Button>
            </DayPicker>
            <Checkbox
              aria-label={t('Open on {0}', name)}
              checked={!!hours}
              onCheckedChange={isOpen => replace({ date, hours: isOpen ? usualHours : null })}
            >
              {t('Open')}
            </Checkbox>
            <RiridaIconButton
              type="button"
              label={t('Remove the exception of {0}', name)}
              onClick={() => change(exceptions.toSpliced(at, 1))}
            >
              <CloseGlyph />
            </RiridaIconButton>
            {hours && <HoursFields name={name} value={hours} onChange={next => replace({ date, hours: next })} />}
          </div>
        )
      })}
      <Button type="button" variant="ghost" size="sm" disabled={exceptions.length >= mostHolidays} onClick={add}>
        <RiridaPlus size={16} />
        {t('Add date exception')}
      </Button>
    </fieldset>
  )
}
