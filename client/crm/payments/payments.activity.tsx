import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'

export default {
  follows: ['PaymentOrder'],
  views: {
    INVOICE_PAID: {
      nameOf: () => ['Invoice paid online', 'فاکتور آنلاین پرداخت شد', 'Fatura çevrim içi ödendi'],
      iconOf: () => RiridaReceipt,
      Content: ({ event }) => (
        <p>
          <CrmAmount amount={event.amount} currency="IRR" /> · <bdi>{event.label}</bdi>
        </p>
      ),
    },
  },
} satisfies FeatureActivities
