import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/ui/editors/copy.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { addDays } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

type Clock = ReturnType<typeof clockIn>

interface ReminderMomentProps {
  clock: Clock
  onChange: (clock: Clock) => void
  timeZone: string
  /** When the person began to choose. */
  now: number
}

/** A day and a time, with those at hand that people choose most. */
export function ReminderMoment({ clock, onChange, timeZone, now }: ReminderMomentProps) {
  const t = useText()
  const { formatDate } = useDates()
  const today = clockIn(timeZone, new Date(now)).day
  const proposals = [
    [t('In an hour'), clockIn(timeZone, new Date(now + 3_600_000))],
    [t('Tomorrow'), { day: addDays(today, 1), time: '09:00' }],
    [t('In a week'), { day: addDays(today, 7), time: '09:00' }],
  ] as const
  return (
    <>
      <div className="flex flex-wrap gap-sm">
        {proposals.map(([label, proposed]) => (
          <Chip
            key={label}
            aria-pressed={proposed.day === clock.day && proposed.time === clock.time}
            onClick={() => onChange(proposed)}
          >
            {label}
          </Chip>
        ))}
      </div>
      <div className="flex gap-sm">
        <DayPicker label={t('Date')} value={clock.day} onChange={day => day && onChange({ ...clock, day })}>
          <Button variant="outline" className="flex-1" aria-label={`${t('Date')}: ${formatDate(clock.day)}`}>
            {formatDate(clock.day)}
          </Button>
        </DayPicker>
        <TimeInput
          aria-label={t('Time')}
          className="w-[128px]"
          value={clock.time}
          onChange={time => onChange({ ...clock, time })}
        />
      </div>
    </>
  )
}
