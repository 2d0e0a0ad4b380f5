import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { openReservation } from '#client/crm/payments/shared/openReservation.ts'
import { useMerchant } from '#client/crm/payments/shared/useMerchant.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { isPaymentOver, paymentOrderStateLabels } from '#common/crm/payments/paymentActions.ts'
import { isBooked, type Owed, rialsOf } from '#common/crm/payments/rialsOf.ts'

interface InvoicePaymentProps {
  invoice: Owed & { id: string }
  /** The latest payment for which it was asked. */
  order?: Pick<RecordOf<'PaymentOrder'>, 'id' | 'state' | 'amount' | 'booked_before'> | null
  /** Among many others, where it is one more line of text. */
  isInList?: boolean
}

/** For those who look after payments: how that of an invoice stands, or the way to ask for one. */
export function InvoicePayment({ invoice, order, isInList }: InvoicePaymentProps) {
  const t = useText()
  const { language } = useLanguage()
  const { merchant, isMissing } = useMerchant()
  const owed = rialsOf(invoice)
  // What is left after a payment can be asked for again.
  const isRest = order?.state === 'PAID' && !!owed && isBooked(order, invoice)
  if (order && !isPaymentOver(order.state) && !isRest)
    return (
      <Button variant={isInList ? 'link' : 'outline'} asChild>
        <Link to={createPageUrl('CRM', { section: 'market', record: order.id })}>
          {order.state === 'READY'
            ? t('Payment reserved')
            : pickLanguageText(language, ...paymentOrderStateLabels[order.state])}
        </Link>
      </Button>
    )
  if (!owed) return null
  const look = { variant: isInList ? 'link' : 'secondary', 'data-first': isInList } as const
  if (isMissing)
    return (
      <Button {...look} asChild>
        <Link to={createPageUrl('CRM', { section: 'market' })}>{t('Reserve payment')}</Link>
      </Button>
    )
  return (
    <Button {...look} disabled={!merchant?.enabled} onClick={() => openReservation({ resourceId: invoice.id })}>
      {t('Reserve payment')}
    </Button>
  )
}
