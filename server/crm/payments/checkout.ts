/*
 * Serves the payment page behind an order's link. Reading, opening and settling all begin by
 * turning the token into its order. stateOf then boils the order, what is still owed, the merchant
 * and the newest attempt down to one word, which the page shows and which openCheckout uses as its
 * gate. Opening leads back to a fresh attempt or makes a new one; settling brings the order up to
 * date first and then answers like a plain reading.
 */
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/payments/functions.ts'
import type { Checkout } from '#common/crm/payments/functions.ts'
import { isPayable } from '#common/crm/payments/paymentActions.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import type { Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { CHECKOUT } from '#server/crm/payments/checkoutUrl.ts'
import { amountChanged, notPayable, notTaken, paymentsOff, tooManyTries } from '#server/crm/payments/errors.ts'
import { isStillOwed } from '#server/crm/payments/isStillOwed.ts'
import { openAttempt } from '#server/crm/payments/openAttempt.ts'
import { openZarinpal, PaymentRefused } from '#server/crm/payments/openZarinpal.ts'
import { findMerchant } from '#server/crm/payments/saveMerchant.ts'
import { isBeingPaid, settle, watchOrder } from '#server/crm/payments/settle.ts'
import { openPublicLink } from '#server/sharing/shared/publicLinks.ts'

type Order = RecordOf<'PaymentOrder'>

const HOUR_MS = 3_600_000
/** So long people can come back to a way that is open. Then the gateway may have closed it. */
const FRESH_MS = HOUR_MS / 6
/**
 * This is both the page size of listAttempts and the limit on tries, so a full page means that the
 * limit may be reached.
 */
const MOST_TRIES = 20

const open = (token: string, c: Reading) => openPublicLink<'PaymentOrder'>(c, CHECKOUT, token)
/**
 * Newest first: callers take the first entry as the latest attempt, and the last entry of a full
 * page as the twentieth newest.
 */
const listAttempts = (order_id: string, own: Pick<Reading, 'list'>) =>
  own.list('PaymentAttempt', { query: { order_id }, sort: '-created_date', limit: MOST_TRIES })

/**
 * The order of the checks matters: what the stored state settles comes first, and the balance,
 * merchant and attempts are looked up for payable orders only.
 */
async function stateOf(order: Order, own: Pick<Reading, 'list'>): Promise<Checkout['state']> {
  const { id, state, paid_at } = order
  if (isBeingPaid(state) && !isPayable(state)) return 'CHECKING'
  if (state === 'REVERSED' || state === 'REFUND_REQUESTED') return 'RETURNED'
  if (state === 'CANCELLED' || state === 'REJECTED' || state === 'EXPIRED') return 'ENDED'
  if (!isPayable(state)) return paid_at ? 'PAID' : 'OFF'
  if (!(await isStillOwed(order, own))) return 'ENDED'
  const [merchant, [last]] = await Promise.all([findMerchant(own), listAttempts(id, own)])
  if (!merchant?.enabled || merchant.last_error === 'REFUSED') return 'OFF'
  // An attempt that is over does not close the order: openCheckout lets FAILED through just like
  // OPEN.
  return last?.is_over ? 'FAILED' : 'OPEN'
}

export async function readCheckout({ token }: InputOf<typeof functions.readCheckout>, c: Reading): Promise<Checkout> {
  const { workspace, record, own } = await open(token, c)
  const order = await own.get('PaymentOrder', record.id)
  const state = await stateOf(order, own)
  const { name } = await own.get('Workspace', workspace)
  const { label, amount, paid_at, reference, response_id } = order
  const [response] = response_id ? await own.list('FormResponse', { query: { id: response_id }, limit: 1 }) : []
  return {
    workspace: name,
    purpose: response_id ? 'FORM' : 'INVOICE',
    label,
    amount,
    state,
    numbers: response?.registration_refs?.map(({ number }) => number),
    ...(state === 'PAID' && { paid_at, reference }),
  }
}

/** Leads to the gateway. Who comes back soon goes on where they were. */
export async function openCheckout(
  { token, amount }: InputOf<typeof functions.openCheckout>,
  c: Reading,
  settings: Settings,
) {
  const { workspace, record, own } = await open(token, c)
  const order = await own.get('PaymentOrder', record.id)
  const state = await stateOf(order, own)
  if (state === 'OFF') throw paymentsOff()
  if (state !== 'OPEN' && state !== 'FAILED') throw notPayable()
  // The page may send the amount that it showed. If it showed 50000 and the order now says 70000,
  // the payer has to look again.
  if (amount && amount !== order.amount) throw amountChanged()
  const attempts = await listAttempts(record.id, own)
  const ageOf = ({ created_date }: { created_date: string }) => Date.now() - Date.parse(created_date)
  const [last] = attempts
  // An attempt of four minutes is used again, one of eleven is not. One for another amount is not
  // either, as its address would ask for the old sum; an attempt without an amount counts as one
  // for the order's.
  if (last && !last.is_over && ageOf(last) < FRESH_MS && (last.amount ?? order.amount) === order.amount)
    return { address: openZarinpal(settings).addressOf(last.authority) }
  // With twenty attempts of which the oldest is 59 minutes old, this refuses; two minutes later
  // that one is past the hour and a new try goes through.
  if (attempts.length === MOST_TRIES && ageOf(attempts.at(-1)!) < HOUR_MS) throw tooManyTries()
  const place = { workspace, order_id: record.id }
  try {
    const address = await openAttempt(place, c, settings)
    await c.change(inner => watchOrder(place, inner))
    return { address }
  } catch (error) {
    if (error instanceof PaymentRefused) throw notTaken()
    // An UNAVAILABLE gateway is passed on as it is; other connection problems look to the payer
    // like payments that are off.
    if (error instanceof ConnectionError && error.problem !== 'UNAVAILABLE') throw paymentsOff()
    throw error
  }
}

export async function settleCheckout(
  { token }: InputOf<typeof functions.settleCheckout>,
  c: Reading,
  settings: Settings,
) {
  const { workspace, record } = await open(token, c)
  if (isBeingPaid(record.state)) await settle({ workspace, order_id: record.id }, c, settings)
  // The order is read anew here, because record still holds the state from before settle.
  return readCheckout({ token }, c)
}
