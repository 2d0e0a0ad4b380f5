/*
 * Lets forms ask for money through the same orders and checkout links as invoices. offerToForms
 * hands the forms a set of handlers that ask, change, withdraw and read; forms see a short status
 * instead of the order's state. A correction shares the order of the response that it corrects, so
 * the handlers for a single response go through findOrder. Updates decide from the order as it is
 * at that moment, since a payer may have moved it on since it was read.
 */
import type { Patch, RecordOf } from '#common/core/records.ts'
import { isUnconfirmed } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import type { FormPaymentRequest } from '#common/forms/payments.ts'
import type { Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { checkoutUrlOf } from '#server/crm/payments/checkoutUrl.ts'
import { createOrder } from '#server/crm/payments/orders.ts'
import { isBeingPaid } from '#server/crm/payments/settle.ts'
import { type FormPayments, offerFormPayments } from '#server/forms/shared/payments.ts'

function statusOf(state: PaymentOrderState): FormPaymentRequest['status'] {
  if (state === 'PAID') return 'PAID'
  if (state === 'REVERSED') return 'RETURNED'
  if (state === 'REFUND_REQUESTED') return 'RETURNING'
  if (isUnconfirmed(state) || state === 'VERIFY_UNKNOWN') return 'UNCONFIRMED'
  return state === 'PENDING' ? 'OPEN' : 'ENDED'
}

/** What was asked for with a response, or with the one that it corrects: nobody pays for a correction. */
async function findOrder(
  response_id: string,
  c: Pick<Reading, 'asSystem'>,
): Promise<RecordOf<'PaymentOrder'> | undefined> {
  // The newest counts, as a response gets another order when its earlier one has expired.
  const [order] = await c.asSystem.list('PaymentOrder', { query: { response_id }, sort: '-created_date', limit: 1 })
  if (order) return order
  const [response] = await c.asSystem.list('FormResponse', { query: { id: response_id }, limit: 1 })
  // If C corrects B and B corrects A, and only A has an order, the search for C goes through B and
  // ends at A's.
  return response?.corrects ? findOrder(response.corrects, c) : undefined
}

/** Leaves alone what somebody is paying. What they have paid is given back by hand. */
function withdrawn({ state, attempt_id }: RecordOf<'PaymentOrder'>): Patch<'PaymentOrder'> {
  if (state === 'PAID') return { is_unwanted: true }
  return !isBeingPaid(state) || attempt_id
    ? {}
    : { state: 'EXPIRED', state_at: new Date().toISOString(), look_at: null }
}

/** Whoever fills in a form pays the same way as for an invoice. */
export function offerToForms(settings: Settings) {
  const ask: FormPayments['ask'] = async (c, { response: { id, form_id }, label, amount }) => {
    const order = await createOrder(c, {
      state: 'PENDING',
      amount,
      label: label.slice(0, 500),
      response_id: id,
      form_id,
    })
    // The form gets the link at once, so the order starts as PENDING.
    return checkoutUrlOf(order.id, c, settings)
  }
  offerFormPayments({
    ask,
    async change(c, { before, amount, ...due }) {
      const order = await findOrder(due.response.id, c)
      // An expired order is replaced by a new one if there is an amount. Without any order, money
      // is asked for only if nothing was due before.
      if (!order || order.state === 'EXPIRED') {
        // Another version of the form has said what people pay, and that was nothing.
        return amount && (order || !before) ? ask(c, { ...due, amount }) : undefined
      }
      await c.asSystem.update('PaymentOrder', order.id, (now): Patch<'PaymentOrder'> => {
        // What was rejected is decided about once more.
        if (now.is_unwanted) return { is_unwanted: false }
        // The new amount applies only to an order that still asks for the old one. From 5000 to
        // 7000, an order at 5000 follows; one at 6000 stays as it is.
        if (now.amount !== before || !isBeingPaid(now.state)) return {}
        return amount ? { amount } : withdrawn(now)
      })
    },
    async withdraw(c, response_id) {
      const order = await findOrder(response_id, c)
      // True tells the form that the money has already come in: such an order stays PAID and is
      // merely marked as unwanted.
      return !!order && (await c.asSystem.update('PaymentOrder', order.id, withdrawn)).state === 'PAID'
    },
    async readStates(c, responses) {
      const query = { response_id: responses.map(({ id }) => id) }
      // Oldest first, so that in the map a later order of the same response overwrites an earlier
      // one.
      const orders = await c.asSystem.list('PaymentOrder', { query, sort: 'created_date', limit: 100_000 })
      const stateOf = ({ state, amount }: RecordOf<'PaymentOrder'>) => ({ status: statusOf(state), amount })
      const states = new Map(orders.map(order => [order.response_id!, stateOf(order)]))
      for (const { id, corrects } of responses) {
        // Only corrections without an order of their own need the slower search, one response at a
        // time.
        const order = corrects && !states.has(id) && (await findOrder(corrects, c))
        if (order) states.set(id, stateOf(order))
      }
      return states
    },
    async read(c, response_id) {
      const order = await findOrder(response_id, c)
      if (!order) return null
      const { state, amount, reference, id } = order
      const status = statusOf(state)
      const paid_at = status === 'PAID' ? order.paid_at : null
      // The order itself was found as the system. This lists it as the caller, so order_id stays
      // null for whoever may not see it.
      const [managed] = await c.list('PaymentOrder', { query: { id }, limit: 1 })
      const checkout_url = await checkoutUrlOf(id, c, settings)
      return { status, amount, paid_at, reference, checkout_url, order_id: managed?.id ?? null }
    },
  })
}
