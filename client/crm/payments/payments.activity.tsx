/*
 * Shows two payment events, an invoice paid online and money going back, as entries for timelines
 * that follow PaymentOrder records. Both share one icon and one body, and differ only in their
 * names, which are given in English, Persian and Turkish.
 */
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

const Amount = ({ event }: { event: CrmActivityEvent<'INVOICE_PAID'> | CrmActivityEvent<'INVOICE_MONEY_BACK'> }) => (
  <p>
    <CrmAmount amount={event.amount} currency="IRR" /> · <bdi>{event.label}</bdi>
  </p>
)

export default {
  follows: ['PaymentOrder'],
  views: {
    INVOICE_PAID: {
      nameOf: () => ['Invoice paid online', 'فاکتور آنلاین پرداخت شد', 'Fatura internetten ödendi'],
      iconOf: () => RiridaReceipt,
      Content: Amount,
    },
    INVOICE_MONEY_BACK: {
      // One event covers both ways back: with isRefund it reads as a refund that was requested,
      // without it as a payment that was reversed.
      nameOf: ({ isRefund }) =>
        isRefund
          ? [
              'Refund of an online payment requested',
              'بازپرداخت پرداخت آنلاین درخواست شد',
              'İnternetten ödemenin iadesi istendi',
            ]
          : ['Online payment reversed', 'پرداخت آنلاین برگردانده شد', 'İnternetten ödeme geri alındı'],
      iconOf: () => RiridaReceipt,
      Content: Amount,
    },
  },
} satisfies FeatureActivities
