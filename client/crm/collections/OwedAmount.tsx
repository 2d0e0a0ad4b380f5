import '#client/crm/collections/collections.css'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'

interface OwedAmountProps {
  /** Missing where accounting does not say it. */
  amount: string | null
  currency: string
  amountUnit: string
}

/** An amount as accounting has said it, and in what it is counted. */
export function OwedAmount({ amount, ...unit }: OwedAmountProps) {
  const { money } = useCrmFormatters()
  const nameOf = useUnitName()
  return (
    <span className="owed-amount">
      <b>
        <bdi dir="ltr">{money(amount, '')}</bdi>
      </b>{' '}
      <span className="text-muted">{amount && <bdi>{nameOf(unit)}</bdi>}</span>
    </span>
  )
}
