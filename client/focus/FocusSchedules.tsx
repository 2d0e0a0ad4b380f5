import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/focus/copy.ts'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { formatDate } from '#common/core/text/dates.ts'
import type { FocusSchedule } from '#common/focus/focusRules.ts'

/** From Monday on. */
const weekdays = [1, 2, 3, 4, 5, 6, 0]
const MOST_SCHEDULES = 20

interface FocusSchedulesProps {
  schedules: FocusSchedule[]
  onChange: (schedules: FocusSchedule[]) => void
}

/** Hours at which focus begins and ends by itself. */
export function FocusSchedules({ schedules, onChange }: FocusSchedulesProps) {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const edit = (id: string, patch: Partial<FocusSchedule>) =>
    onChange(schedules.map(schedule => (schedule.id === id ? { ...schedule, ...patch } : schedule)))
  return (
    <div className="flex flex-col items-start gap-lg pt-md">
      <p className="text-muted">
        {t('Focus begins and ends by itself at these hours.')} {t('Time zone: {0}', timeZone)}
      </p>
      {schedules.map(({ id, start, end, days }) => (
        <fieldset key={id} className="flex w-full flex-wrap items-end gap-md">
          <TimeField label={t('From')} value={start} onChange={start => edit(id, { start })} />
          <TimeField label={t('To')} value={end} onChange={end => edit(id, { end })} isEnd />
          <RiridaIconButton
            label={t('Remove these hours')}
            onClick={() => onChange(schedules.filter(schedule => schedule.id !== id))}
          >
            <RiridaTrash size={16} />
          </RiridaIconButton>
          <fieldset aria-label={t('On these days')} className="flex w-full flex-wrap gap-xs">
            {weekdays.map(day => (
              <Chip
                key={day}
                aria-pressed={days.includes(day)}
                onClick={() =>
                  edit(id, { days: days.includes(day) ? days.filter(each => each !== day) : [...days, day] })
                }
              >
                {/* The seventh of January 2024 was a Sunday. */}
                {formatDate(`2024-01-${String(7 + day).padStart(2, '0')}`, language, { weekday: 'short' })}
              </Chip>
            ))}
          </fieldset>
          {(!days.length || start === end) && (
            <Notice tone="warning" className="w-full">
              {t('Choose at least one day, and an end that differs from the beginning.')}
            </Notice>
          )}
        </fieldset>
      ))}
      {schedules.length < MOST_SCHEDULES && (
        <Button
          type="button"
          variant="secondary"
          onClick={() =>
            onChange([
              ...schedules,
              { id: crypto.randomUUID(), enabled: true, start: '09:00', end: '11:00', timeZone, days: [1, 2, 3, 4, 5] },
            ])
          }
        >
          {t('Add hours')}
        </Button>
      )}
    </div>
  )
}
