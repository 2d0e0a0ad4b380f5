import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface AmountFieldProps {
  label: string
  amount: Decimal
  onAmount: (amount: Decimal) => void
  currency: string
  onCurrency: (currency: string) => void
}

/** How much, exactly as it was typed, and in which currency. */
export function AmountField({ label, amount, onAmount, currency, onCurrency }: AmountFieldProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { isWrong, field } = useTypedDecimal({
    value: amount,
    isMoney: true,
    isFit: isAmount,
    onChange: next => next !== undefined && onAmount(next || '0'),
  })
  return (
    <FormField label={label} error={isWrong ? t('Write an amount such as {0}.', decimal('1250.5')) : undefined}>
      <div className="flex gap-sm">
        <Input {...field} />
        <CurrencyChoice value={currency} onChange={onCurrency} />
      </div>
    </FormField>
  )
}
