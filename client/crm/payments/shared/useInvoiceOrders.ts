import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'

/** The latest payment for which each of these invoices was asked. Nothing while it loads, and for those who do not look after payments. */
export function useInvoiceOrders(resourceId: string[]) {
  const isMine = !!useCrmGate().access?.capabilities.configure
  const { records, isLoading } = useRecords(
    'PaymentOrder',
    isMine && resourceId.length ? { query: { resourceId }, sort: '-created_date', limit: 500 } : null,
  )
  if (!isMine || (isLoading && !records.length)) return
  return new Map(records.toReversed().map(order => [order.resourceId, order]))
}
