import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import { offerEvent } from '#server/automations/shared/events.ts'
import { aboutResponse, contextOfResponse, findResponse } from '#server/forms/shared/contextOfResponse.ts'

/** What is only under way is no news. */
const news = new Set<PaymentOrderState>(['REVERSED', 'REFUND_REQUESTED', 'REJECTED', 'EXPIRED'])

offerEvent({
  of: 'PaymentOrder',
  types: ['form.payment_received', 'form.payment_updated'],
  find({ changed: { paid_at, state } }) {
    if (paid_at?.to && !paid_at.from) return ['form.payment_received']
    return state?.to && news.has(state.to) ? ['form.payment_updated'] : []
  },
  async read({ id }, inside) {
    const [order] = await inside.list('PaymentOrder', { query: { id }, limit: 1 })
    const response = await findResponse(inside, order?.response_id)
    if (!order || !response) return
    const context = await contextOfResponse(inside, response)
    return {
      about: aboutResponse(response),
      context: { ...context, payment_status: order.state, amount: order.amount, currency: 'IRR' },
    }
  },
})
