import { compareDecimals, subtractDecimals } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/payments/functions.ts'
import type { InvoiceBalance } from '#common/crm/payments/functions.ts'
import { isPaymentOver } from '#common/crm/payments/paymentActions.ts'
import { isBooked, paidRialsOf, payableUnits, rialsOf } from '#common/crm/payments/rialsOf.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { findInvoiceOrders } from '#server/crm/accounting/shared/findInvoiceOrders.ts'
import { findOverInvoiced, findOverInvoicedBy } from '#server/crm/accounting/shared/findOverInvoiced.ts'
import { findReplaced } from '#server/crm/accounting/shared/findReplaced.ts'
import { listUnreviewed } from '#server/crm/accounting/shared/listUnreviewed.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { alreadyAsked, alreadyPaid, notAskable, overInvoiced, paymentsOff } from '#server/crm/payments/errors.ts'
import { isStillOwed } from '#server/crm/payments/isStillOwed.ts'
import { createOrder } from '#server/crm/payments/orders.ts'
import { findMerchant } from '#server/crm/payments/saveMerchant.ts'

type Invoice = RecordOf<'CrmAccountingResource'>

const SHOWN = 20
const NEWEST = 200

/** Whose accounts these are, as far as that is reviewed. */
async function findOwners(invoices: readonly Invoice[], c: Pick<Reading, 'list'>) {
  const query = { resource_id: invoices.map(({ account_id }) => account_id ?? ''), retired: false }
  const bindings = invoices.length ? await c.list('CrmAccountingBinding', { query, limit: SHOWN }) : []
  const unreviewed = await listUnreviewed(bindings, c)
  return bindings.filter(({ resource_id }) => !unreviewed.includes(resource_id))
}

export async function findInvoiceBalances(
  { text, resourceId }: InputOf<typeof functions.findInvoiceBalances>,
  c: Reading,
): Promise<InvoiceBalance[]> {
  const invoices = await c.list('CrmAccountingResource', {
    query: { resourceType: 'INVOICE', is_open: true, ...(resourceId && { id: resourceId }) },
    // Without words, the database would look through all invoices for the few in this money.
    ...(text && { where: [{ field: ['amountUnit', 'currency'], texts: payableUnits }] }),
    text,
    sort: '-created_date',
    limit: text ? SHOWN : NEWEST,
  })
  const payable = invoices.filter(rialsOf).slice(0, SHOWN)
  const bindings = await findOwners(payable, c)
  const ids = bindings.map(({ customer_id }) => customer_id)
  const customers = ids.length ? await c.list('CrmCustomer', { query: { id: ids }, limit: SHOWN }) : []
  return payable.map(invoice => {
    const binding = bindings.find(({ resource_id }) => resource_id === invoice.account_id)
    const customer = customers.find(({ id }) => id === binding?.customer_id)
    return {
      resourceId: invoice.id,
      resourceRevision: invoice.record_revision,
      label: [numberOf(invoice), customer?.name].filter(Boolean).join(' · '),
      outstanding: invoice.outstanding!,
      amountUnit: invoice.amountUnit || invoice.currency!,
    }
  })
}

export async function listInvoiceOrders({ resourceId }: InputOf<typeof functions.listInvoiceOrders>, c: Reading) {
  const seen = await c.list('CrmAccountingResource', { query: { id: resourceId }, limit: resourceId.length || 1 })
  const orders = await findInvoiceOrders(
    seen.map(({ id }) => id),
    c,
  )
  return [...orders.values()].map(({ id, resourceId, state, amount, booked_before }) => ({
    id,
    resourceId,
    state,
    amount,
    booked_before,
  }))
}

const numberOf = ({ number, label, externalId }: Invoice) => number || label || externalId

/** One at a time, and nobody pays the same balance twice. */
export async function reservePayment(
  { resourceId, resourceRevision }: InputOf<typeof functions.reservePayment>,
  c: Changing,
) {
  if (!(await findMerchant(c.asSystem))?.enabled) throw paymentsOff()
  await waitForTurn(c.queries, `payment of ${resourceId}`)
  const invoice = await c.get('CrmAccountingResource', resourceId)
  if (invoice.record_revision !== resourceRevision) throw stale()
  const amount = rialsOf(invoice)
  if (!amount) throw notAskable()
  const orders = await c.asSystem.list('PaymentOrder', { query: { resourceId }, limit: 1000 })
  const standing = orders.filter(({ state }) => !isPaymentOver(state))
  const open = standing.find(({ state }) => state !== 'PAID')
  if (open) throw alreadyAsked().with({ order_id: open.id })
  if (standing.some(paid => !isBooked(paid, invoice))) throw alreadyPaid()
  if ((await findOverInvoicedBy([invoice], c.asSystem)).length) throw overInvoiced()
  const [owner] = await findOwners([invoice], c.asSystem)
  const label = numberOf(invoice).slice(0, 500)
  const booked_before = paidRialsOf(invoice)
  return createOrder(c, { state: 'READY', amount, label, resourceId, booked_before, customer_id: owner?.customer_id })
}

/** What was asked for an invoice whose id means another one by now stays as it is, and says nothing of that. */
export async function leaveReplaced(changes: Followed<'CrmAccountingResource'>[], c: Changing) {
  const resourceId = findReplaced(changes)
  if (!resourceId.length) return
  const inside = c.systemIn(changes[0]!.workspaceId)
  for (const order of await inside.list('PaymentOrder', { query: { resourceId }, limit: 10_000 }))
    await inside.update('PaymentOrder', order.id, now => ({
      resourceId: null,
      ...((now.state === 'READY' || now.state === 'PENDING') && ended(now)),
    }))
}

/**
 * Accounting takes back other money, such as a cheque that was not honoured: what came online beside it stays booked. The very sum that came
 * online may be that itself, once it was booked.
 */
export async function followTakenBack(changes: Followed<'CrmAccountingResource'>[], c: Changing) {
  const changed = new Map(
    changes.flatMap(({ id, action, changed }) =>
      action === 'updated' && (changed.paid ?? changed.outstanding) ? [[id, changed]] : [],
    ),
  )
  if (!changed.size) return
  const inside = c.systemIn(changes[0]!.workspaceId)
  for (const order of await inside.list('PaymentOrder', {
    query: { resourceId: [...changed.keys()] },
    limit: 10_000,
  })) {
    const now = await inside.get('CrmAccountingResource', order.resourceId!)
    const fields = Object.entries(changed.get(now.id)!).map(([field, change]) => [field, change.from])
    const earlier: Invoice = { ...now, ...Object.fromEntries(fields) }
    const [before, after] = [paidRialsOf(earlier), paidRialsOf(now)]
    const back = before && after ? subtractDecimals(before, after) : '0'
    const isItself = !compareDecimals(back, order.amount) && isBooked(order, earlier)
    if (compareDecimals(back, '0') <= 0 || isItself) continue
    await inside.update('PaymentOrder', order.id, ({ booked_before }) => {
      if (!booked_before) return {}
      const left = subtractDecimals(booked_before, back)
      return { booked_before: compareDecimals(left, '0') > 0 ? left : '0' }
    })
  }
}

/** Accounting says that less is owed, or by somebody else: nobody is to pay the old balance. */
export async function endPaidElsewhere(changes: Followed<'CrmAccountingResource'>[], c: Changing) {
  const isPassedOn = ({ changed: { account_id } }: (typeof changes)[number]) => !!account_id?.from && !!account_id.to
  const changed = changes.filter(
    change => change.action === 'deleted' || change.changed.outstanding || change.changed.is_open || isPassedOn(change),
  )
  const [first] = changed
  if (!first) return
  await endUnowed(
    changed.map(({ id }) => id),
    c.systemIn(first.workspaceId),
    changed.filter(isPassedOn).map(({ id }) => id),
  )
}

/** The customer has accepted an amendment by which they were invoiced too much: nobody is to pay what is no longer agreed. */
export async function endUnagreed(changes: Followed<'CrmRecord'>[], c: Changing) {
  for (const { id, changed, workspaceId } of changes) {
    if (changed.status?.to !== 'ACCEPTED') continue
    const inside = c.systemIn(workspaceId)
    const over = await findOverInvoiced(await inside.list('CrmRecord', { query: { id, kind: 'QUOTE' } }), inside)
    await endUnowed(
      over.flatMap(({ invoices }) => invoices),
      inside,
    )
  }
}

/** Whether an invoice stands in an account of whoever was asked to pay it: they may have several, and several profiles. */
async function isOfPayer({ resourceId: id, customer_id }: RecordOf<'PaymentOrder'>, c: Pick<Reading, 'list'>) {
  const [owner] = await findOwners(await c.list('CrmAccountingResource', { query: { id: id! }, limit: 1 }), c)
  return !!owner && !!customer_id && (await findProfileIds(customer_id, c)).includes(owner.customer_id)
}

/** Ends what waits to be paid for these invoices, as far as it is not owed any more. `passedOn`: they stand in another account now. */
async function endUnowed(resourceId: string[], inside: Pick<Changing, 'list' | 'update'>, passedOn: string[] = []) {
  if (!resourceId.length) return
  const query = { resourceId, state: ['READY', 'PENDING'] }
  for (const order of await inside.list('PaymentOrder', { query, limit: resourceId.length }))
    if (
      (passedOn.includes(order.resourceId!) && !(await isOfPayer(order, inside))) ||
      !(await isStillOwed(order, inside))
    )
      await inside.update('PaymentOrder', order.id, now => (now.state === order.state ? ended(now) : {}))
}

/** Leaves alone what somebody is paying. */
const ended = ({ attempt_id }: RecordOf<'PaymentOrder'>): Patch<'PaymentOrder'> =>
  attempt_id ? {} : { state: 'EXPIRED', state_at: new Date().toISOString(), look_at: null }
