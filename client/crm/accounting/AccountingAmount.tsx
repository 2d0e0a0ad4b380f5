import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'

interface AccountingAmountProps {
  /** Missing if the source does not say it: then there is nothing, and never 0. */
  amount: string | null | undefined
  currency?: string | null
  amountUnit?: string | null
}

/** An amount as the source has said it, with what it is counted in. Rial and toman stay what they are. */
export function AccountingAmount({ amount, currency, amountUnit }: AccountingAmountProps) {
  const { decimal } = useCrmFormatters()
  if (!amount) return null
  // "IRR" beside "TOMAN" would only confuse: the unit says in what the amount is counted.
  const units = currency === 'IRR' && amountUnit ? [amountUnit] : [currency, amountUnit !== currency && amountUnit]
  const unit = units.filter(Boolean).join(' · ')
  return (
    <bdi dir="ltr" className="accounting-amount">
      {decimal(amount)}
      {unit && <span>{unit}</span>}
    </bdi>
  )
}
