import { useText } from '#client/crm/accounting/invoices/copy.ts'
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
  const t = useText()
  const { isWrong, field } = useTypedDecimal({
    value,
    isFit: text => isDecimal(text) && !text.startsWith('-'),
    onChange: next => next !== undefined && onChange(next || '0'),
  })
  return (
    <FormField label={label} error={isWrong ? t('Write a number such as 2.5.') : undefined}>
      <Input className="max-w-[160px]" disabled={isFixed} {...field} />
    </FormField>
  )
}
