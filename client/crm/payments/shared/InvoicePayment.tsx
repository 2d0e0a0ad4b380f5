import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { openReservation } from '#client/crm/payments/shared/openReservation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { compareDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { isPaymentOver, paymentOrderStateLabels } from '#common/crm/payments/paymentActions.ts'
import { rialsOf } from '#common/crm/payments/rialsOf.ts'

/** For those who look after payments: how that of an invoice stands, or the way to ask for one. */
export function InvoicePayment({ invoice }: { invoice: RecordOf<'CrmAccountingResource'> }) {
  const t = useText()
  const { language } = useLanguage()
  const isMine = !!useCrmGate().access?.capabilities.configure
  const { records, isLoading } = useRecords(
    'PaymentOrder',
    isMine ? { query: { resourceId: invoice.id }, sort: '-created_date', limit: 1 } : null,
  )
  const [order] = records
  if (!isMine || isLoading) return null
  const owed = rialsOf(invoice)
  // What is left after a payment can be asked for again.
  const isLess = order?.state === 'PAID' && !!owed && compareDecimals(owed, order.amount) < 0
  if (order && !isPaymentOver(order.state) && !isLess)
    return (
      <Button variant="outline" asChild>
        <Link to={createPageUrl('CRM', { section: 'market', record: order.id })}>
          {pickLanguageText(language, ...paymentOrderStateLabels[order.state])}
        </Link>
      </Button>
    )
  if (!owed) return null
  return (
    <Button variant="secondary" onClick={() => openReservation({ resourceId: invoice.id })}>
      {t('Reserve payment')}
    </Button>
  )
}
