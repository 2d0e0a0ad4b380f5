import { OwedAmount } from '#client/crm/collections/OwedAmount.tsx'
import { usePromiseStates } from '#client/crm/collections/usePromiseStates.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaCoins } from '#client/ui/icons/RiridaCoins.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Promised({ event }: { event: CrmActivityEvent<'PAYMENT_PROMISED'> }) {
  const states = usePromiseStates()
  const { amount, currency, amountUnit, promisedOn, state, note, number } = event
  return (
    <>
      <p>
        <OwedAmount amount={amount} currency={currency} amountUnit={amountUnit} /> ·{' '}
        <CrmTime value={promisedOn} dateOnly /> · {states[state]}
        {number && (
          <>
            {' '}
            · <bdi dir="ltr">{number}</bdi>
          </>
        )}
      </p>
      <p dir="auto" className="whitespace-pre-line">
        {note}
      </p>
    </>
  )
}

export default {
  follows: ['CrmAccountingResource'],
  views: {
    PAYMENT_PROMISED: {
      nameOf: () => ['Payment promised', 'قول پرداخت', 'Ödeme sözü'],
      iconOf: () => RiridaCoins,
      Content: Promised,
    },
  },
} satisfies FeatureActivities
