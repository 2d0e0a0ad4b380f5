import '#client/ui/kit/Select.css'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/records/editor/copy.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { FormField, useFormField } from '#client/ui/kit/FormField.tsx'
import type { Day } from '#common/core/days.ts'

interface ClosingDayProps {
  /** An empty text for none. */
  value: Day
  onChange: (day: Day) => void
}

/** When a deal is expected to be won, written as the person has chosen for the CRM. */
export function ClosingDay(props: ClosingDayProps) {
  const t = useText()
  return (
    <FormField label={t('Expected close')}>
      <DayControl {...props} />
    </FormField>
  )
}

function DayControl({ value, onChange }: ClosingDayProps) {
  const t = useText()
  return (
    <DayPicker label={t('Expected close')} value={value || null} onChange={day => onChange(day ?? '')}>
      <button type="button" className="rd-field rd-select-trigger" {...useFormField()}>
        {value ? <CrmTime value={value} dateOnly /> : <span className="text-muted">{t('No date')}</span>}
      </button>
    </DayPicker>
  )
}
