import { useText } from '#client/crm/configuration/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface PersianNameFieldProps {
  value: string
  onChange: (name: string) => void
}

/** What a definition is called for those who read Persian. Otherwise its name stands there too. */
export function PersianNameField({ value, onChange }: PersianNameFieldProps) {
  const t = useText()
  return (
    <FormField label={t('Persian name')}>
      <Input dir="rtl" lang="fa" maxLength={200} value={value} onChange={event => onChange(event.target.value)} />
    </FormField>
  )
}
