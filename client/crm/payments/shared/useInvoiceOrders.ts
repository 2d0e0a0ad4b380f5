import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listInvoiceOrders } from '#client/crm/payments/data.ts'

/** The latest payment for which each of these invoices was asked, as far as the person may know of it. Nothing while it loads. */
export function useInvoiceOrders(resourceId: string[]) {
  const { answer } = useAnswer(
    async () => (resourceId.length ? listInvoiceOrders({ resourceId, __fresh: true }) : []),
    ({ entity }) => entity === 'CrmAccountingResource' || entity === 'PaymentOrder',
    resourceId.join(),
  )
  return answer && new Map(answer.map(order => [order.resourceId, order]))
}
