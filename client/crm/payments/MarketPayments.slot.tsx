/*
 * Shows the list of payments with none of them marked as chosen.
 */
import { InvoicePaymentsCard } from '#client/crm/payments/InvoicePaymentsCard.tsx'

export default function MarketPayments() {
  return <InvoicePaymentsCard />
}
