import type { InputOf } from '#common/core/functions.ts'
import type { Draft } from '#common/core/records.ts'
import type * as functions from '#common/crm/payments/functions.ts'
import { type PaymentAction, paymentActionsOf } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { openToPayers } from '#server/crm/payments/checkoutUrl.ts'
import { paymentsOff } from '#server/crm/payments/errors.ts'
import { findMerchant } from '#server/crm/payments/saveMerchant.ts'
import { settlePayment } from '#server/crm/payments/settle.ts'

const DAYS_TO_PAY = 30

/** Stores that somebody is asked for money, with the link by which they pay. */
export async function createOrder(c: Changing, order: Omit<Draft<'PaymentOrder'>, 'state_at' | 'ends_at'>) {
  const now = Date.now()
  const ends_at = new Date(now + DAYS_TO_PAY * 24 * 3_600_000).toISOString()
  const saved = await c.asSystem.create('PaymentOrder', { ...order, state_at: new Date(now).toISOString(), ends_at })
  await openToPayers(saved, c)
  await c.start(settlePayment, { workspace: saved.workspace_id!, order_id: saved.id }, { after: new Date(ends_at) })
  return saved
}

const next: Record<PaymentAction, PaymentOrderState> = {
  REQUEST: 'SUBMITTING',
  CANCEL: 'CANCELLED',
  VERIFY: 'VERIFYING',
  REVERSE: 'REVERSING',
  REFUND: 'REFUNDING',
  REFUND_CHECK: 'REFUND_CHECKING',
}

export async function stepPayment({ order_id, revision, action }: InputOf<typeof functions.stepPayment>, c: Changing) {
  const order = await c.get('PaymentOrder', order_id)
  if (action === 'REQUEST' && !(await findMerchant(c.asSystem))?.enabled) throw paymentsOff()
  const query = { id: order.connection_id ?? '' }
  const [merchant] = await c.asSystem.list('MerchantConnection', { query, limit: 1 })
  if (!paymentActionsOf(order, !!merchant?.refundReady).includes(action)) throw stale()
  const isNew = action === 'REVERSE' || action === 'REFUND'
  const saved = await c.asSystem.update(
    'PaymentOrder',
    order_id,
    {
      state: next[action],
      state_at: new Date().toISOString(),
      look_at: null,
      problem: null,
      ...(isNew && { asked_at: null }),
    },
    revision,
  )
  if (action !== 'CANCEL') await c.start(settlePayment, { workspace: c.caller.workspace, order_id })
  return saved
}
