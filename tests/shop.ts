import { createHmac } from 'node:crypto'

/** What opens the stand-in of a shop. */
export const shopSecret = 'a secret of at least thirty-two letters'

/**
 * Stands for a WooCommerce shop: it signs what it tells of an order, and says when that has last changed there. With another `secret` it is
 * somebody who only pretends to be the shop.
 */
export async function tellOfOrder(webhook: string, order: { id: number }, secret = shopSecret) {
  const body = JSON.stringify({
    number: String(order.id),
    status: 'processing',
    total: '120.50',
    currency: 'EUR',
    customer_id: 12,
    date_modified_gmt: '2026-12-01T10:00:00',
    billing: { first_name: 'Sara', phone: '+905325550142' },
    ...order,
  })
  const headers = {
    'content-type': 'application/json',
    'x-wc-webhook-topic': 'order.updated',
    'x-wc-webhook-signature': createHmac('sha256', secret).update(body).digest('base64'),
  }
  return (await fetch(webhook, { method: 'POST', headers, body })).status
}
