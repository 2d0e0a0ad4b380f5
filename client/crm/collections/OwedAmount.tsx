import '#client/crm/collections/collections.css'
import { useText } from '#client/crm/collections/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'

interface OwedAmountProps {
  /** Missing where accounting does not say it. */
  amount: string | null
  /** So much of it was paid online, and accounting does not know that yet. */
  paidOnline?: string
  currency: string
  amountUnit: string
}

/** An amount as accounting has said it, and in what it is counted. */
export function OwedAmount({ amount, paidOnline, ...unit }: OwedAmountProps) {
  const t = useText()
  const { money } = useCrmFormatters()
  const nameOf = useUnitName()
  return (
    <span className="owed-amount">
      <b>
        <bdi dir="ltr">{money(amount, '')}</bdi>
      </b>{' '}
      <span className="text-muted">{amount && <bdi>{nameOf(unit)}</bdi>}</span>
      {paidOnline && (
        <small className="block text-muted">
          {t('Paid online, not booked yet')}: <bdi dir="ltr">{money(paidOnline, '')}</bdi>
        </small>
      )}
    </span>
  )
}
