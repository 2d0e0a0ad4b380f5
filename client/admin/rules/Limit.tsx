import type { ReactNode } from 'react'
import { useText } from '#client/admin/rules/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { sayDuration } from '#common/core/text/durations.ts'

export const DAY_MINUTES = 1440

interface LimitProps {
  label: string
  hint?: ReactNode
  /** What it is called that it never ends. */
  never?: string
  value: number | null
  options: readonly number[]
  onChange: (minutes: number | null) => void
}

/** A time after which something ends, or never does. */
export function Limit({ label, hint, never, value, options, onChange }: LimitProps) {
  const t = useText()
  const { language } = useLanguage()
  // A program may have stored a time between these.
  const times = [...new Set([...options, ...(value ? [value] : [])])].toSorted((one, other) => one - other)
  return (
    <FormField label={label} hint={hint}>
      <Select value={String(value ?? 'never')} onValueChange={text => onChange(text === 'never' ? null : Number(text))}>
        <SelectTrigger>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          <SelectItem value="never">{never ?? t('Never expires')}</SelectItem>
          {times.map(minutes => (
            <SelectItem key={minutes} value={String(minutes)}>
              {sayDuration(minutes, language, { withDays: minutes > DAY_MINUTES })}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
    </FormField>
  )
}
