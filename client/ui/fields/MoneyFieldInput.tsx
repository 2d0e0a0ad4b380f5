import './FieldInputs.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { useText } from '#client/ui/fields/copy.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { spokenCurrency } from '#common/core/currencies.ts'
import type { Money } from '#common/fields/fieldValues.ts'

const CURRENCIES = ['TOMAN', 'RIAL', 'USD', 'EUR', 'GBP', 'TRY', 'JPY']

interface MoneyFieldInputProps {
  label: string
  value: Money
  onChange: (value: Money) => unknown
  commitOnBlur?: boolean
  onEditing?: (isEditing: boolean) => void
}

/** How much, and of which currency. */
export function MoneyFieldInput({ label, value, onChange, ...editing }: MoneyFieldInputProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <div className="custom-field-text">
      <NumberFieldInput
        label={label}
        value={value.amount}
        isMoney
        {...editing}
        onChange={amount => onChange({ ...value, amount })}
      />
      <ChoiceMenu
        value={value.currency}
        options={CURRENCIES.map(currency => ({ value: currency, look: spokenCurrency(currency, language) }))}
        onChange={currency => onChange({ ...value, currency })}
      >
        <button type="button" aria-label={`${label}: ${t('Currency')}`} className="custom-field-currency">
          {spokenCurrency(value.currency, language)}
        </button>
      </ChoiceMenu>
    </div>
  )
}
