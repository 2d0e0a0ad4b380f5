import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { isDecimal } from '#common/core/decimals.ts'

interface QuantityFieldProps {
  label: string
  value: string
  isFixed: boolean
  onChange: (quantity: string) => void
}

/** How much of an item is invoiced. */
export function QuantityField({ label, value, isFixed, onChange }: QuantityFieldProps) {
  const { field } = useTypedDecimal({
    value,
    isFit: text => isDecimal(text) && !text.startsWith('-'),
    onChange: next => onChange(next || '0'),
  })
  return (
    <FormField label={label}>
      <Input className="max-w-[160px]" disabled={isFixed} {...field} />
    </FormField>
  )
}
