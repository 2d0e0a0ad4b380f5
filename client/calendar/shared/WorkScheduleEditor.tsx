import { useText } from '#client/calendar/shared/copy.ts'
import { WorkDaySelector } from '#client/calendar/WorkDaySelector.tsx'
import { WorkHoursFields } from '#client/calendar/WorkHoursFields.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { mostHolidays, validateScheduleDraft, type WorkSchedule } from '#common/calendar/workSchedule.ts'

interface WorkScheduleEditorProps {
  value: WorkSchedule
  onChange: (patch: Partial<WorkSchedule>) => void
  disabled?: boolean
}

/** The days and hours at which a workspace works. What is wrong with them stands below: `validateScheduleDraft`. */
export function WorkScheduleEditor({ value, onChange, disabled }: WorkScheduleEditorProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { work_days, holidays } = value
  const problem = validateScheduleDraft(value)
  const setHolidays = (holidays: string[]) => onChange({ holidays })
  return (
    <fieldset disabled={disabled} className="grid gap-lg">
      <div>
        <div className="rd-label">{t('Work days')}</div>
        <WorkDaySelector value={work_days} onChange={work_days => onChange({ work_days })} />
      </div>
      <WorkHoursFields value={value} onChange={onChange} />
      <div>
        <div className="rd-label">{t('Holidays')}</div>
        <div className="flex flex-wrap gap-sm">
          {holidays.map((day, place) => (
            // Two rows may show the same day for a while.
            // oxlint-disable-next-line react/no-array-index-key
            <div key={place} className="flex items-center">
              <DayPicker
                label={t('Holiday date {0}', place + 1)}
                value={day || null}
                onChange={day => setHolidays(holidays.with(place, day ?? ''))}
              >
                <Button
                  type="button"
                  variant="outline"
                  aria-label={`${t('Holiday date {0}', place + 1)}: ${formatDate(day)}`}
                >
                  {formatDate(day) || t('Choose a day')}
                </Button>
              </DayPicker>
              <RiridaIconButton
                label={t('Remove holiday {0}', place + 1)}
                onClick={() => setHolidays(holidays.toSpliced(place, 1))}
              >
                <RiridaClose size={16} />
              </RiridaIconButton>
            </div>
          ))}
          <Button
            type="button"
            variant="ghost"
            disabled={holidays.length >= mostHolidays}
            onClick={() => setHolidays([...holidays, ''])}
          >
            <RiridaPlus size={16} />
            {t('Add holiday')}
          </Button>
        </div>
      </div>
      {problem && <Notice tone="warning">{t(problem)}</Notice>}
    </fieldset>
  )
}
