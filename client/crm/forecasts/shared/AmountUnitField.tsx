import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useUnitName } from '#client/crm/accounting/shared/useUnitName.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { readInvoiceChoices } from '#client/crm/forecasts/data.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { isSameUnit } from '#common/crm/accounting/isSameUnit.ts'

interface AmountUnit {
  currency: string
  amountUnit: string
}

/** Until accounting has said something. */
const usual: AmountUnit[] = [
  { currency: 'IRR', amountUnit: 'RIAL' },
  { currency: 'IRR', amountUnit: 'TOMAN' },
  { currency: 'EUR', amountUnit: 'EUR' },
  { currency: 'USD', amountUnit: 'USD' },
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
  // Accounting systems may call the same unit differently.
  const known = answer?.units.filter((unit, at, all) => all.findIndex(each => isSameUnit(each, unit)) === at)
  const units = known?.length ? known : usual
  const isOffered = !value.amountUnit || units.some(unit => isSameUnit(unit, value))
  const offered = isOffered ? units : [value, ...units]
  return (
    <ChoiceField
      label={t('Original amount unit')}
      value={keyOf(offered.find(unit => isSameUnit(unit, value)) ?? value)}
      placeholder={t('Select')}
      onChange={key => onChange(offered.find(unit => keyOf(unit) === key)!)}
      options={offered.map(unit => [keyOf(unit), nameOf(unit)])}
    />
  )
}
