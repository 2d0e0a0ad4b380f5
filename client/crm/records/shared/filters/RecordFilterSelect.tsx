import type { ReactNode } from 'react'
import { useText } from '#client/crm/records/shared/filters/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

/** Radix knows no item without a value. */
const ALL = '*'

interface RecordFilterSelectProps {
  title: string
  value: string | undefined
  onChange: (value: string | undefined) => void
  /** `SelectItem`s. */
  children: ReactNode
}

/** Narrows a list to one value, or to none. */
export function RecordFilterSelect({ title, value, onChange, children }: RecordFilterSelectProps) {
  const t = useText()
  return (
    <FormField label={title}>
      <Select value={value ?? ALL} onValueChange={chosen => onChange(chosen === ALL ? undefined : chosen)}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value={ALL}>{t('All')}</SelectItem>
          {children}
        </SelectContent>
      </Select>
    </FormField>
  )
}
