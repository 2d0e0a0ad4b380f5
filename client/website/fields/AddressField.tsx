import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

interface AddressFieldProps {
  label: string
  value: string
  onChange: (value: string) => void
}

export const AddressField = ({ label, value, onChange }: AddressFieldProps) => (
  <FormField label={label}>
    <Input dir="ltr" spellCheck={false} value={value} onChange={({ target }) => onChange(target.value)} />
  </FormField>
)
