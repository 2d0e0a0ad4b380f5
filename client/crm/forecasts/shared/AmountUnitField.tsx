import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { readInvoiceChoices } from '#client/crm/forecasts/data.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { isSameUnit, usualCurrencies } from '#common/core/currencies.ts'

interface AmountUnit {
  currency: string
  amountUnit: string
}

/** Before accounting has an invoice in one of them. */
const usual: AmountUnit[] = [
  { currency: 'IRR', amountUnit: 'RIAL' },
  { currency: 'IRR', amountUnit: 'TOMAN' },
  ...usualCurrencies.flatMap(code => (code === 'IRR' ? [] : { currency: code, amountUnit: code })),
]
const keyOf = ({ currency, amountUnit }: AmountUnit) => `${currency} ${amountUnit}`

interface AmountUnitFieldProps {
  /** Of one accounting system, or of all. */
  connection_id?: string
  value: AmountUnit
  onChange: (value: AmountUnit) => void
}

/** In what invoices are counted: amounts in other units are never added up. */
export function AmountUnitField({ connection_id, value, onChange }: AmountUnitFieldProps) {
  const t = useText()
  const { answer } = useAnswer(() => readInvoiceChoices({ connection_id }), undefined, connection_id)
  const nameOf = useUnitName()
  const isChosen = !!value.amountUnit
  const units = [...(answer?.units ?? []), ...usual, ...(isChosen ? [value] : [])]
  // Accounting systems may call the same unit differently.
  const offered = units.filter((unit, at) => units.findIndex(each => isSameUnit(each, unit)) === at)
  return (
    <ChoiceField
      label={t('Original amount unit')}
      value={isChosen ? keyOf(offered.find(unit => isSameUnit(unit, value))!) : ''}
      placeholder={t('Select')}
      onChange={key => onChange(offered.find(unit => keyOf(unit) === key)!)}
      options={offered.map(unit => [keyOf(unit), nameOf(unit)])}
    />
  )
}
