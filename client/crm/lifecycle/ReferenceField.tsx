/*
 * A labelled, controlled text field for a reference of at most 200 characters, whose direction
 * follows what is typed; whether it may stay empty is up to the form around it.
 */
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface ReferenceFieldProps {
  label: string
  value: string
  onChange: (value: string) => void
}

/** Where somebody has written down who approved this. */
export const ReferenceField = ({ label, value, onChange }: ReferenceFieldProps) => (
  <FormField label={label}>
    <Input dir="auto" maxLength={200} value={value} onChange={({ target }) => onChange(target.value)} />
  </FormField>
)
