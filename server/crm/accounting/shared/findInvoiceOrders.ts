import type { RecordOf } from '#common/core/records.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import type { Reading } from '#server/core/feature.ts'

const MOST = 1000
const moved = [
  'PAID',
  'REFUNDING',
  'REFUND_CHECKING',
  'REFUND_UNKNOWN',
  'REFUND_REQUESTED',
] as const satisfies PaymentOrderState[]

/**
 * The latest payment for which a customer was asked online, by the invoices of the caller for which there is one. Whoever does not look after
 * payments hears only of money that has come, or goes back: accounting may not know of it yet, and nobody is to ask for it again.
 */
export async function findInvoiceOrders(resourceId: string[], c: Reading) {
  const newest = { sort: '-created_date', limit: MOST } as const
  const [own, paid] = await Promise.all([
    c.list('PaymentOrder', { query: { resourceId }, ...newest }),
    c.asSystem.list('PaymentOrder', { query: { resourceId, state: moved }, ...newest }),
  ])
  return new Map(
    resourceId.flatMap((id): [string, RecordOf<'PaymentOrder'>][] => {
      const order = [...own, ...paid].find(each => each.resourceId === id)
      return order ? [[id, order]] : []
    }),
  )
}
