import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import type { Day } from '#common/core/days.ts'

interface CrmDayProps {
  label: string
  /** An empty text for none. */
  value: Day
  onChange: (day: Day) => void
}

/** A day that somebody chooses, such as when a deal is expected to be won, written as they read the CRM. */
export const CrmDay = (props: CrmDayProps) => (
  <FormField label={props.label}>
    <DayControl {...props} />
  </FormField>
)

function DayControl({ label, value, onChange }: CrmDayProps) {
  const t = useText()
  return (
    <DayPicker label={label} value={value || null} onChange={day => onChange(day ?? '')}>
      <FieldTrigger>
        {value ? <CrmTime value={value} dateOnly /> : <span className="text-muted">{t('No date')}</span>}
      </FieldTrigger>
    </DayPicker>
  )
}
