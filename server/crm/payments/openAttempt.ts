import type { Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { checkoutUrlOf } from '#server/crm/payments/checkoutUrl.ts'
import { paymentsOff } from '#server/crm/payments/errors.ts'
import { openZarinpal } from '#server/crm/payments/openZarinpal.ts'
import { findMerchant } from '#server/crm/payments/saveMerchant.ts'
import type { OrderPlace } from '#server/crm/payments/settle.ts'
import { type Stores, withMerchant } from '#server/crm/payments/withMerchant.ts'

/** Opens a way to pay an order at the gateway, and answers where it leads. */
export async function openAttempt({ workspace, order_id }: OrderPlace, { change }: Stores, settings: Settings) {
  const { merchant, order, name, back } = await change(async c => {
    const inside = c.systemIn(workspace)
    return {
      merchant: await findMerchant(inside),
      order: await inside.get('PaymentOrder', order_id),
      name: (await inside.get('Workspace', workspace)).name,
      back: await checkoutUrlOf(order_id, c, settings),
    }
  })
  if (!merchant?.enabled) throw paymentsOff()
  const connection_id = merchant.id
  const description = `${name} · ${order.label}`.slice(0, 500)
  const authority = await withMerchant({ change }, settings, { id: connection_id, workspace }, (gateway, key) =>
    gateway.begin(key, { amount: order.amount, description, back }),
  )
  await change((c: Changing) =>
    c
      .systemIn(workspace)
      .create('PaymentAttempt', { order_id, connection_id, authority, amount: order.amount, is_over: false }),
  )
  return openZarinpal(settings).addressOf(authority)
}
