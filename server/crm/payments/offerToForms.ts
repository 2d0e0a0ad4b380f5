import { isUnconfirmed } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import type { FormPaymentRequest } from '#common/forms/payments.ts'
import type { Settings } from '#server/core/settings.ts'
import { checkoutUrlOf } from '#server/crm/payments/checkoutUrl.ts'
import { createOrder } from '#server/crm/payments/orders.ts'
import { offerFormPayments } from '#server/forms/shared/payments.ts'

function statusOf(state: PaymentOrderState): FormPaymentRequest['status'] {
  if (state === 'PAID') return 'PAID'
  if (state === 'REVERSED' || state === 'REFUND_REQUESTED') return 'RETURNED'
  if (isUnconfirmed(state) || state === 'VERIFY_UNKNOWN') return 'UNCONFIRMED'
  return state === 'PENDING' ? 'OPEN' : 'ENDED'
}

/** Whoever fills in a form pays the same way as for an invoice. */
export const offerToForms = (settings: Settings) =>
  offerFormPayments({
    async ask(c, { response: { id, form_id }, label, amount }) {
      const order = await createOrder(c, {
        state: 'PENDING',
        amount,
        label: label.slice(0, 500),
        response_id: id,
        form_id,
      })
      return checkoutUrlOf(order.id, c, settings)
    },
    async read(c, response_id) {
      const [order] = await c.asSystem.list('PaymentOrder', { query: { response_id }, limit: 1 })
      if (!order) return null
      const { state, amount, paid_at, reference, id } = order
      return { status: statusOf(state), amount, paid_at, reference, checkout_url: await checkoutUrlOf(id, c, settings) }
    },
  })
