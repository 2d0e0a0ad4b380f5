import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whether the money that an order asks for is still owed. What a form asks for always is. */
export async function isStillOwed(order: RecordOf<'PaymentOrder'>, _inside: Pick<Reading, 'list'>) {
  return !order.resourceId
}
