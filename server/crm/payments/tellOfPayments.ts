import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { paymentOrderStateLabels } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState } from '#common/crm/payments/records.ts'
import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { findPaymentManagers } from '#server/crm/payments/findPaymentManagers.ts'
import { isBeingPaid } from '#server/crm/payments/settle.ts'
import { settlePayer, settleUnwanted, takePayment } from '#server/forms/shared/payments.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const ends = new Set<PaymentOrderState>(['PAID', 'REVERSED', 'REFUND_REQUESTED', 'REJECTED', 'EXPIRED'])
/** Nothing has come of these: somebody may ask for the same money again. */
const failures: PaymentOrderState[] = ['REJECTED', 'EXPIRED']
const failureOf = ({ id, resourceId, response_id }: RecordOf<'PaymentOrder'>) =>
  `failed payment of ${resourceId ?? response_id ?? id}`

/** Whoever has asked for money hears how it ends, and a response or an invoice shows at once how its payment stands. */
export async function tellOfPayments(changes: Followed<'PaymentOrder'>[], c: Changing) {
  for (const { id, action, changed, workspaceId } of changes) {
    if (action !== 'created' && !changed.state) continue
    const order = await c.systemIn(workspaceId).get('PaymentOrder', id)
    if (action === 'created') {
      await settleForAll(c, [failureOf(order)])
      continue
    }
    if (order.resourceId) await c.systemIn(workspaceId).renew('CrmAccountingResource', order.resourceId)
    if (order.response_id) await renewResponses(order.response_id, order, c, !!changed.paid_at)
    // A payment that could not be given back is no news.
    const isNews = order.response_id
      ? await hasLapsed(order, c.systemIn(workspaceId))
      : ends.has(order.state) && (order.state !== 'PAID' || changed.paid_at)
    if (isNews) await tellOfEnd(order, workspaceId, c)
    // Whoever was too late has not heard of it yet.
    else if (order.response_id && !isBeingPaid(order.state)) await settlePayer(c, order.response_id)
  }
}

/** Nobody has paid for a response in time, and it still asks for that: what was withdrawn ends before. */
const hasLapsed = async (
  { state, state_at, ends_at, response_id }: RecordOf<'PaymentOrder'>,
  inside: Pick<Changing, 'list'>,
) =>
  state === 'EXPIRED' &&
  ends_at <= state_at &&
  (await inside.list('FormResponse', { query: { id: response_id! }, limit: 1 })).length > 0

/** A correction shows the payment of what it corrects. */
async function renewResponses(id: string, order: RecordOf<'PaymentOrder'>, c: Changing, isPaid: boolean) {
  const inside = c.systemIn(order.workspace_id!)
  await inside.renew('FormResponse', id)
  if (order.state === 'REVERSED' || order.state === 'REFUND_REQUESTED') await settleUnwanted(c, id)
  const [response] = await inside.list('FormResponse', { query: { id }, limit: 1 })
  if (response?.corrected_by) await renewResponses(response.corrected_by, order, c, isPaid)
  else if (response && isPaid) await takePayment(c, response)
}

async function tellOfEnd(order: RecordOf<'PaymentOrder'>, workspace: string, c: Changing) {
  const { id, state, label, amount, created_by, response_id } = order
  const managers = await findPaymentManagers(c, workspace)
  // A form asks whoever fills it in: that is nobody's own business.
  const maker = response_id ? undefined : await findAccount(c.queries, created_by)
  await c.start(notify, {
    to: maker && managers.includes(maker.id) ? [maker.id] : managers,
    event: 'reports',
    type: 'PAYMENT_ENDED',
    title: inEachLanguage(language => pickLanguageText(language, ...paymentOrderStateLabels[state])),
    message: inEachLanguage(language => `${label} · ${formatNumber(Number(amount), language)} IRR`),
    url: `/CRM?section=market&record=${id}`,
    workspace,
    ...(failures.includes(state) && { group: failureOf(order) }),
  })
}
