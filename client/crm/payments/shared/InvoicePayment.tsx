import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { openReservation } from '#client/crm/payments/shared/openReservation.ts'
import { useMerchant } from '#client/crm/payments/shared/useMerchant.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { InvoiceOrder } from '#common/crm/payments/functions.ts'
import { isPaymentOver, paymentOrderStateLabels } from '#common/crm/payments/paymentActions.ts'
import { isBooked, type Owed, rialsOf } from '#common/crm/payments/rialsOf.ts'

interface InvoicePaymentProps {
  invoice: Owed & { id: string }
  /** The latest payment for which it was asked. */
  order?: Omit<InvoiceOrder, 'resourceId'> | null
  /** Among many others, where it is one more line of text. */
  isInList?: boolean
}

/** How the payment of an invoice stands. Those who look after payments find the way to it there, or to a new one. */
export function InvoicePayment({ invoice, order, isInList }: InvoicePaymentProps) {
  const t = useText()
  const { language } = useLanguage()
  const isMine = !!useCrmGate().access?.capabilities.configure
  const isOwed = !!rialsOf(invoice)
  // What is left after a payment can be asked for again.
  const isRest = order?.state === 'PAID' && isOwed && isBooked(order, invoice)
  // Accounting goes on counting as paid what the customer gets back, until somebody books that too.
  const isGoingBack = order?.state === 'REFUND_REQUESTED' && !isOwed
  if (!order || (isPaymentOver(order.state) && !isGoingBack) || isRest)
    return isMine && isOwed ? <Reserve resourceId={invoice.id} isInList={isInList} /> : null
  const state =
    order.state === 'READY'
      ? t('Payment reserved')
      : pickLanguageText(language, ...paymentOrderStateLabels[order.state])
  if (!isMine) return <p className="text-muted">{state}</p>
  return (
    <Button variant={isInList ? 'link' : 'outline'} asChild>
      <Link to={createPageUrl('CRM', { section: 'market', record: order.id })}>{state}</Link>
    </Button>
  )
}

function Reserve({ resourceId, isInList }: { resourceId: string; isInList?: boolean }) {
  const t = useText()
  const { merchant, isMissing } = useMerchant()
  const look = { variant: isInList ? 'link' : 'secondary', 'data-first': isInList } as const
  if (isMissing)
    return (
      <Button {...look} asChild>
        <Link to={createPageUrl('CRM', { section: 'market' })}>{t('Reserve payment')}</Link>
      </Button>
    )
  return (
    <Button {...look} disabled={!merchant?.enabled} onClick={() => openReservation({ resourceId })}>
      {t('Reserve payment')}
    </Button>
  )
}
