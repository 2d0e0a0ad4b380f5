import '#client/crm/accounting/accounting.css'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'

interface AccountingAmountProps {
  /** Missing if the source does not say it: then there is nothing, and never 0. */
  amount: string | null | undefined
  currency?: string | null
  amountUnit?: string | null
}

/** An amount as the source has said it, before what it is counted in: the name of that says from which side to read. */
export function AccountingAmount({ amount, currency, amountUnit }: AccountingAmountProps) {
  const { money } = useCrmFormatters()
  const nameOf = useUnitName()
  if (!amount) return null
  const unit = nameOf({ currency, amountUnit })
  return (
    <bdi className="accounting-amount">
      {money(amount, '')} {unit && <span>{unit}</span>}
    </bdi>
  )
}
