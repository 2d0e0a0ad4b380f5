import { createHmac } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:http'

/** What opens the stand-in of a shop. */
export const shopSecret = 'a secret of at least thirty-two letters'

/**
 * Stands for a WooCommerce shop: it signs what it tells of an order, and says when that has last changed there. With another `secret` it is
 * somebody who only pretends to be the shop.
 */
export async function tellOfOrder(
  webhook: string,
  order: { id: number; status?: string; date_modified_gmt?: string },
  secret = shopSecret,
) {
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

/** The same for whoever opens its address in a browser: `/order?webhook=…&id=4711&status=completed`. */
export async function startShop(port: number) {
  const server = createServer(async (request, response) => {
    const { webhook, id, ...order } = Object.fromEntries(new URL(request.url!, 'http://shop').searchParams)
    const changed = new Date().toISOString().slice(0, 19)
    const status = webhook && (await tellOfOrder(webhook, { date_modified_gmt: changed, ...order, id: Number(id) }))
    response.writeHead(status || 400).end()
  })
  await once(server.listen(port), 'listening')
  return { stop: () => server.close() }
}
