import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { PropertyMoney } from '#common/crm/properties/propertyTypes.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

/** What somebody means who chooses one of these. Nothing is converted. */
function toUnit(chosen: string): Pick<PropertyMoney, 'currency' | 'unit'> {
  if (chosen === 'TOMAN') return { currency: 'IRR', unit: 'TOMAN' }
  return { currency: chosen, unit: chosen === 'IRR' ? 'RIAL' : 'MAJOR' }
}

interface PriceFieldProps {
  label: string
  value: PropertyMoney | '' | null | undefined
  onChange: (value: PropertyMoney | null) => void
  /** In which currency a new price is, until somebody says another: also tomans. */
  usual: string
}

/** How much, exactly as it was typed, with a currency of its own. */
export function PriceField({ label, value, onChange, usual }: PriceFieldProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const price = value || { amount: '', ...toUnit(usual) }
  const { isWrong, field } = useTypedDecimal({
    value: price.amount,
    isMoney: true,
    isFit: isAmount,
    onChange: amount => amount !== undefined && onChange(amount ? { ...price, amount } : null),
  })
  return (
    <fieldset>
      <legend className="rd-label">{label}</legend>
      <div className="flex gap-sm">
        <FormField
          label={t('Amount')}
          error={isWrong ? t('Write an amount such as {0}.', decimal('1250.5')) : undefined}
          className="flex-1"
        >
          <Input {...field} />
        </FormField>
        <FormField label={t('Unit')}>
          <CurrencyChoice
            hasToman
            value={price.unit === 'TOMAN' ? price.unit : price.currency}
            onChange={next => onChange({ amount: price.amount || '0', ...toUnit(next) })}
          />
        </FormField>
      </div>
    </fieldset>
  )
}
