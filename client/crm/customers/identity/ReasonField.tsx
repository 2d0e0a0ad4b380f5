import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

interface ReasonFieldProps {
  label: string
  value: string
  onChange: (reason: string) => void
}

/** Why somebody changes who a customer is. Timelines tell it. */
export const ReasonField = ({ label, value, onChange }: ReasonFieldProps) => (
  <FormField label={label}>
    <Textarea dir="auto" rows={4} maxLength={4000} value={value} onChange={event => onChange(event.target.value)} />
  </FormField>
)
