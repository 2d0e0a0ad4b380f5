import { afterAll, expect, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { InvoiceableQuote } from '#common/crm/accounting/invoices/functions.ts'
import type { RecordGroup } from '#common/crm/records/list/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { odooKey, startOdooHost } from '#tests/odooHost.ts'
import { merchantKey, startPaymentHost } from '#tests/paymentHost.ts'
import { bindAccount } from '#tests/sampleInvoices.ts'

// Files ask many features what their columns say.
const features = import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true })
/**
 * The hosts have to run before the door opens, because their settings are part of what it is
 * opened with. The second Odoo host serves the one test in which an accounting system gets
 * disconnected, so that closing it leaves the other tests alone.
 */
const odoo = await startOdooHost()
const formerOdoo = await startOdooHost()
const gateway = await startPaymentHost()
afterAll(async () => {
  await Promise.all([odoo.stop(), formerOdoo.stop()])
  gateway.stop()
})
/**
 * The companies of both Odoo hosts go into one list. Those of the second get the id `former`,
 * which that test later passes as `profileId` to reach it and not the first host.
 */
const { call, door, endWaits } = await openTestDoor(Object.values(features), {
  ODOO: JSON.stringify([
    ...JSON.parse(odoo.settings.ODOO),
    ...JSON.parse(formerOdoo.settings.ODOO).map((company: object) => ({ ...company, id: 'former' })),
  ]),
  ...gateway.settings,
  ADDRESS: 'https://ririda.test',
})
// Sara is created directly as the system, before any quotation names her as its customer. All
// deals and quotations here are hers.
await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
  const person = { kind: 'PERSON' as const, owner_email: 'ada@example.com', contact_points: [], contact_keys: [] }
  await c.systemIn('workspace').create('CrmCustomer', { ...person, id: 'sara', name: 'Sara' })
})

/**
 * Counts the calls of `ask`, so that no two of them carry the same name. Some tests have a local
 * `last` of their own that hides this one.
 */
let last = 0
/**
 * Calls a function as Ada. A refusal comes back as a string such as '409 CRM_QUOTE_REPLACED' and
 * is returned, not thrown, so tests can compare it. Taking a field out of such a string yields
 * undefined without an error, which is why helpers check for an object where a silent refusal
 * would mislead.
 */
async function ask(name: string, input: object) {
  const answer = await call('ada', `POST /functions/${name}`, input, named(String(++last)))
  return typeof answer === 'string' ? answer : answer.data
}
// These steps build on each other: the account needs the connection's id, and the binding to Sara
// needs the account's. `binding_id` is what drafts go to unless a test passes another binding.
await ask('saveMerchant', { ...merchantKey, enabled: true })
const connection = await ask('connectProvider', { profileId: 'quay', name: 'Odoo', enabled: true, ...odooKey })
const { resource_id } = await ask('takeAccount', { connection_id: connection.id, externalId: '7' })
const { id: binding_id } = await bindAccount(ask, 'sara', resource_id)

/**
 * The id doubles as the name unless a test overrides one of them, and amounts are strings as in
 * stored documents. `taxBps` counts hundredths of a percent, so 1000 on a line of 400 means 40 of
 * tax.
 */
const item = (id: string, quantity: number, unitPrice: number) => ({
  id,
  name: id,
  unit: 'item',
  quantity: String(quantity),
  unitPrice: String(unitPrice),
  discountBps: 0,
  taxBps: 0,
})
type Item = ReturnType<typeof item>

/**
 * `others` is spread last, so it can replace a default such as the currency as well as add
 * `amendsQuoteId` or a recurrence. Whatever a later version is to keep, `amendsQuoteId` included,
 * has to be passed again, since each call builds a whole new document.
 */
const toDocument = (lines: Item[], others: object = {}) => ({
  currency: 'IRR',
  terms: '',
  validUntil: null,
  lines,
  ...others,
})
/** `products`: of each item, if they are any. */
async function offer(deal_id: string, lines: Item[], others?: object, products?: string[]): Promise<string> {
  const document = toDocument(lines, others)
  // Products go with the lines by position. Without `products` this stays undefined, and the
  // quotation is saved without any selection.
  const pricingSelections = products?.map(productId => ({ sourceKind: 'DEFAULT_PRODUCT', productId }))
  const quote = { title: 'Boat', customer_id: 'sara', deal_id, document, pricingSelections }
  const { record_id } = await ask('saveQuoteVersion', quote)
  await ask('issueQuotation', { record_id, version: 1 })
  return record_id
}
/**
 * Returns the answer, so that a test can also expect the acceptance to be refused.
 */
const noteAccepted = (record_id: string, version = 1) =>
  ask('noteQuoteAnswer', { record_id, version, status: 'ACCEPTED', evidence: 'Signed.' })

/** The customer accepts a quotation for a deal, or one that amends another. */
async function accept(...offered: Parameters<typeof offer>) {
  // The answer to the acceptance is not looked at here. If it were refused, a test would notice
  // only by what follows, so a test that expects a refusal calls `offer` and `noteAccepted`
  // itself.
  const record_id = await offer(...offered)
  await noteAccepted(record_id)
  return record_id
}

/** The same with the next version of an accepted quotation, where the workspace allows that. */
async function acceptNext(record_id: string, version: number, lines: Item[]) {
  // `version` is the one accepted so far: saving names it as the base, and the new one is `version
  // + 1`. Editing is allowed just for the save and closed again before the version is issued, so
  // the policy is back to normal for what comes next. The new document has no `amendsQuoteId`, so
  // this suits quotations that amend nothing.
  await letEdit(true)
  await ask('saveQuoteVersion', { record_id, version, document: toDocument(lines) })
  await letEdit(false)
  await ask('issueQuotation', { record_id, version: version + 1 })
  expect(await noteAccepted(record_id, version + 1)).toMatchObject({ status: 'ACCEPTED' })
}

async function openDeal() {
  // Written directly as the system. A fresh deal keeps totals and leftovers apart from those of
  // other tests, as both are read by deal.
  const deal = {
    kind: 'DEAL',
    title: 'Boat',
    customer_id: 'sara',
    status: 'OPEN',
    owner_email: 'ada@example.com',
  } as const
  const { id } = await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').create('CrmRecord', deal),
  )
  return id
}

/** Has a draft made for so much of each item. Without `wanted`, it is for all that is left, and without `tax` with those that are accepted. */
async function createDraft(
  record_id: string,
  wanted?: Record<string, string>,
  tax?: number | null,
  binding = binding_id,
) {
  // `record_id` may be a deal or a quotation. Just the first quotation on offer is used, and where
  // there is none the result is undefined, which tests read as "nothing left to invoice".
  const { quotes } = await ask('invoiceOptions', { record_id })
  const [quote] = quotes as [InvoiceableQuote?]
  if (!quote) return
  const chosen = { productId: 3, productName: 'Season pass', uomId: 1, taxName: '' }
  // Works out quantity and tax for each line. Items that `wanted` does not name get '0', so {
  // sails: '2' } invoices two sails and no cover.
  const lines = quote.lines.map(({ id, net, remaining, taxes: [accepted] }) => {
    // Lines with a negative net amount are not asked for by default, while all others are asked
    // for in full.
    const rest = net.startsWith('-') ? '0' : remaining
    // There are three cases: undefined takes the accepted rate, or none if there is none; null
    // leaves the tax out even if one was accepted; a number chooses that tax at a rate of '10'.
    const taxRate = tax === undefined ? (accepted ?? null) : tax && '10'
    // A chosen tax is its own id, so 5 gives id 5 with rate '10'. Otherwise the id is the accepted
    // rate as a number, and null if there is no rate.
    const taxId = tax ?? (taxRate && Number(taxRate))
    return { ...chosen, taxId, taxRate, line: id, quantity: wanted ? (wanted[id] ?? '0') : rest }
  })
  const typed = {
    record_id: quote.record_id,
    binding_id: binding,
    journalId: null,
    journalName: '',
    billingCycle: quote.cycles?.[0] ?? null,
    lines,
  }
  // The draft is created from exactly the input that was reviewed, along with the hash of that
  // review. The check in between makes a refused review fail here and not later with a missing
  // hash.
  const review = await ask('invoiceReview', typed)
  expect(review).toBeTypeOf('object')
  const { id } = await ask('invoiceCreate', { ...typed, reviewHash: review.reviewHash })
  return { id, review }
}

/** The same, and posts it. */
async function invoice(...wanted: Parameters<typeof createDraft>) {
  // Undefined is passed on when nothing can be invoiced, so callers can expect just that.
  const made = await createDraft(...wanted)
  if (!made) return
  const { id, review } = made
  // The draft reaches Odoo in the background, and `externalId` is needed for the next step, so
  // this waits until the operation is confirmed.
  const draft = await vi.waitFor(async () => {
    const now: RecordOf<'CrmInvoiceOperation'> = await ask('invoiceStatus', { invoice_id: id })
    expect(now.state).toBe('CONFIRMED')
    return now
  })
  // This goes to the first Odoo host, whichever binding was used, so drafts for the other host
  // have to be made with `createDraft`. Observing the invoice afterwards lets the server know the
  // new state before a test goes on.
  odoo.pay(Number(draft.externalId), 0)
  await ask('observeInvoice', { invoice_id: id })
  return { ...draft, review }
}
const invoicesOf = async (record_id: string) =>
  (await ask('links', { record_id })).map(({ resource }: { resource: RecordOf<'CrmAccountingResource'> }) => resource)

/**
 * Together with the cover these cost 4 × 100 + 50 = 450, the starting point of most sums below.
 */
const sails = item('sails', 4, 100)
const cover = item('cover', 1, 50)
// `left` is what is agreed less what was invoiced before, for the two rounds of the loop: first
// 200 for two sails, then the whole 450. With a lower price, 370 are agreed, which leaves 370 -
// 200 = 170 to invoice, or 370 - 450 = -80, which is 80 too much.
test.for([
  { change: 'lower price', to: [item('sails', 4, 80), cover], agreed: 370, left: [170, -80] },
  { change: 'fewer pieces', to: [item('sails', 3, 100), cover], agreed: 350, left: [150, -100] },
  { change: 'fewer than invoiced', to: [item('sails', 1, 100), cover], agreed: 150, left: [-50, -300] },
  { change: 'an item less', to: [sails], agreed: 400, left: [200, -50] },
  { change: 'another item', to: [item('engine', 1, 300), cover], agreed: 350, left: [150, -100] },
  { change: 'an item more', to: [sails, cover, item('lamp', 1, 30)], agreed: 480, left: [280, 30] },
  // Whoever invoices can choose a tax that the customer has not accepted: what is agreed later changes nothing about that.
  {
    change: 'an item more, beside a tax',
    to: [sails, cover, item('lamp', 1, 30)],
    agreed: 480,
    left: [280, 30],
    tax: 5,
  },
])('after an amendment with $change, deal, invoices and payments go by what is agreed now', async row => {
  // The first round invoices two sails, the second everything, as undefined stands for all that is
  // left. Both get a deal of their own.
  for (const [at, wanted] of [{ sails: '2' }, undefined].entries()) {
    const left = row.left[at]!
    const deal = await openDeal()
    const first = await accept(deal, [sails, cover])
    await invoice(first, wanted, row.tax)
    const second = await accept(deal, row.to, { amendsQuoteId: first })
    expect(Number((await ask('readAcceptedTotal', { deal_id: deal })).amount)).toBe(row.agreed)
    const { html } = await ask('getQuoteOutput', { record_id: second, version: 1, language: 'en' })
    expect(html).toContain('Takes the place of')

    const [{ id: resourceId, record_revision: resourceRevision }] = await invoicesOf(first)
    const reserved = await ask('reservePayment', { resourceId, resourceRevision })
    // A refusal is a string and has no `state`, so the string itself is compared. An invoice can
    // be paid as long as no more was invoiced than is agreed now.
    expect(reserved.state ?? reserved).toBe(left < 0 ? '409 INVOICE_NOT_AGREED' : 'READY')

    const [over] = await ask('readOverInvoiced', { record_id: deal })
    expect(over?.amount).toBe(left < 0 ? String(-left) : undefined)

    // With something left, the next invoice brings the sum to exactly what is agreed, even where
    // it has to take items back on the way. With too much invoiced, there is no next invoice at
    // all.
    const rest = await invoice(deal)
    expect(rest && Number(rest.total)).toBe(left > 0 ? left : undefined)
    const all = String(row.agreed)
    expect(rest?.review.whole).toEqual(left > 0 ? { invoiced: all, agreed: all } : undefined)
    expect(await invoice(deal)).toBeUndefined()
  }
})

/**
 * This is the host's own table, not a copy. Changing, adding or removing a row is how the tests
 * play the part of the bookkeeper.
 */
const moves = odoo.tables['account.move']!
const moveOf = ({ externalId }: { externalId?: string | null }) => moves.find(({ id }) => id === Number(externalId))!
/** What can still be invoiced for a deal. */
async function readLeft(record_id: string) {
  // Gives one string per item such as '3 sails', over all quotations of the deal, and leaves out
  // items with nothing remaining.
  const { quotes } = await ask('invoiceOptions', { record_id })
  return (quotes as InvoiceableQuote[]).flatMap(({ lines }) =>
    lines.flatMap(({ id, remaining }) => (remaining === '0' ? [] : `${remaining} ${id}`)),
  )
}
/** Whoever keeps the books has changed something at Odoo. We hear of it within the hour. */
async function expectLeft(deal: string, left: string[]) {
  // Ending the wait starts the hourly reading at once, but it still runs in the background, hence
  // the repeated check.
  await endWaits('readAllBooks')
  await vi.waitFor(async () => expect(await readLeft(deal)).toEqual(left))
}
/**
 * Adds a posted and paid credit note that refers to the invoice and copies its other fields. With
 * `isTax` the whole amount counts as tax, because the untaxed part is then 0. The server does not
 * hear of it from here: a test has to observe the invoice or have the books read, unless it is
 * about that very gap.
 */
function credit(invoice: { externalId?: string | null }, amount: number, isTax = false) {
  const { id } = moveOf(invoice)
  const sums = { amount_total: amount, amount_untaxed: isTax ? 0 : amount, amount_residual: 0 }
  const about = { move_type: 'out_refund', reversed_entry_id: [id, ''], state: 'posted', payment_state: 'paid' }
  moves.push({ ...moveOf(invoice), ...sums, ...about, id: 10_000 + moves.length, write_date: '2999-01-01 00:00:00' })
}

test('what accounting has cancelled, deleted or wholly credited can be invoiced anew', async () => {
  const deal = await openDeal()
  const quote = await accept(deal, [sails, cover])
  const made = [
    await invoice(quote, { sails: '1' }),
    await invoice(quote, { sails: '2' }),
    await invoice(quote, { sails: '1' }),
  ]
  expect(await readLeft(deal)).toEqual(['1 cover'])
  // A write date far in the future makes the row look newer than it was at any earlier reading.
  Object.assign(moveOf(made[0]!), { state: 'cancel', write_date: '2999-01-01 00:00:00' })
  await expectLeft(deal, ['1 sails', '1 cover'])
  // The second invoice was for two sails, so its disappearance raises what is left from one sail
  // to three.
  moves.splice(moves.indexOf(moveOf(made[1]!)), 1)
  await expectLeft(deal, ['3 sails', '1 cover'])
  // The third invoice was for one sail at 100, so this credits all of it and the fourth sail is
  // free again.
  credit(made[2]!, 100)
  await expectLeft(deal, ['4 sails', '1 cover'])
  // Whoever does not want to wait looks it up.
  const last = await invoice(quote, { cover: '1' })
  credit(last!, 50)
  await ask('observeInvoice', { invoice_id: last!.id })
  expect(await readLeft(deal)).toEqual(['4 sails', '1 cover'])
})

const oars = item('oars', 10, 1000)
const hull = item('hull', 1, 50_000)
const oarsWith = (taxBps: number, quantity = 10) => ({ ...oars, taxBps, quantity: String(quantity) })
// `to` has the lines for the oars after each amendment, beside a hull that stays throughout; an
// empty list drops them. The start is 50,000 + 10,000, with 1,000 more where the oars are taxed at
// 10%. `isTaxLess` marks the chains in which the tax falls, where a credit is needed even after
// the next invoice.
test.for<{ chain: string; from?: Item; to: Item[][]; isTaxLess?: boolean }>([
  { chain: 'lowered, then dropped', to: [[{ ...oars, quantity: '6' }, sails], []] },
  { chain: 'lowered twice', to: [[{ ...oars, quantity: '6' }], [{ ...oars, quantity: '2' }]] },
  { chain: 'lowered twice, then dropped', to: [[{ ...oars, quantity: '6' }], [{ ...oars, quantity: '2' }, sails], []] },
  { chain: 'dropped, then back', to: [[sails], [oars]] },
  { chain: 'cheaper, then dropped', to: [[{ ...oars, unitPrice: '900' }], [sails]] },
  { chain: 'cheaper, then dropped, then back', to: [[{ ...oars, unitPrice: '900' }], [], [oars]] },
  {
    chain: 'renamed and fewer, then another one of that name',
    to: [[{ ...oars, name: 'paddles', quantity: '6' }], [{ ...item('paddles', 4, 1000) }]],
  },
  { chain: 'sold by the pair, then dropped', to: [[{ ...oars, quantity: '3', unit: 'pair', unitPrice: '2000' }], []] },
  { chain: 'taxed', to: [[oarsWith(1000)]] },
  { chain: 'taxed, then more, then dropped', to: [[oarsWith(500)], [oarsWith(1000)], []] },
  { chain: 'taxed and fewer, then more', to: [[oarsWith(1000, 6)], [oarsWith(1000, 8)]] },
  { chain: 'taxed higher', from: oarsWith(500), to: [[oarsWith(1000)]] },
  { chain: 'taxed lower', from: oarsWith(1000), to: [[oarsWith(500)]], isTaxLess: true },
  { chain: 'not taxed any more', from: oarsWith(1000), to: [[oars]], isTaxLess: true },
])('an item that is $chain is invoiced as it is agreed in the end', async ({ from = oars, to, isTaxLess }) => {
  // Each chain runs four times: as amendments or as later versions of one quotation, and with or
  // without accounting crediting the surplus in between.
  const ways = [false, true].flatMap(isVersion => [false, true].map(isCredited => ({ isVersion, isCredited })))
  for (const { isVersion, isCredited } of ways) {
    const deal = await openDeal()
    let last = await accept(deal, [hull, from])
    const whole = (await invoice(deal))!
    // Keeps the running sum of all invoices less all credits, with taxes. It has to equal the
    // accepted total after every step.
    let invoiced = Number(whole.review.withTaxes)
    /** Accounting gives back what is too much. */
    async function giveBack() {
      // Credits exactly the surplus that the server reports, and does nothing if there is none. If
      // the surplus is one with taxes, the credit is booked wholly as tax.
      const [over] = await ask('readOverInvoiced', { record_id: deal })
      if (!over) return
      credit(whole, Number(over.amount), over.isTaxed)
      await ask('observeInvoice', { invoice_id: whole.id })
      invoiced -= Number(over.amount)
    }
    for (const [at, changed] of to.entries()) {
      // Each amendment adds something, but for those that accounting makes up for.
      const isLast = at === to.length - 1
      // A mast costs 30,000, more than the 11,000 that taxed oars can take back at most, so the
      // next invoice stays positive. Without a mast the change leaves a surplus instead, and
      // `giveBack` has something to credit.
      const added = isLast || !isCredited ? [item(`mast ${at}`, 1, 30_000)] : []
      // Masts added in earlier steps have to stay in the document, or the step would drop them as
      // well.
      const before = to.slice(0, at).flatMap((_, nth) => (isCredited ? [] : item(`mast ${nth}`, 1, 30_000)))
      const items = [hull, ...changed, ...before, ...added]
      // The first quotation is version 1, so step 0 builds on version 1 and step 1 on version 2.
      // As an amendment, each step has to amend the latest quotation, which is why `last` moves
      // along.
      if (isVersion) await acceptNext(last, at + 1, items)
      else last = await accept(deal, items, { amendsQuoteId: last })
      await giveBack()
      // For example, the oars are lowered to six, with sails and a mast added: 50,000 + 6,000 +
      // 400 + 30,000 = 86,400 are agreed, so this invoice is for 26,400. Dropping the oars and
      // sails and adding a second mast makes 110,000, so the next one is for 23,600.
      const next = await invoice(deal)
      expect(next?.review.withTaxes).toBe(next?.review.acceptedWithTaxes)
      invoiced += Number(next?.review.withTaxes ?? 0)
      // No invoice takes back a tax by itself.
      if (isTaxLess) await giveBack()
      const agreed = await ask('readAcceptedTotal', { deal_id: deal })
      // The way and the step are compared along with the sum so that a failure shows which of the
      // runs it belongs to.
      expect([isVersion, at, invoiced]).toEqual([isVersion, at, Number(agreed.amount)])
    }
    expect(await readLeft(deal)).toEqual([])
  }
})

test('what accounting gives back makes up for what an amendment has taken back, and for no more', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  const whole = await invoice(first)
  const reserve = async () => {
    const [{ id: resourceId, record_revision: resourceRevision }] = await invoicesOf(first)
    return ask('reservePayment', { resourceId, resourceRevision })
  }
  // The payment is reserved before the amendment, to see that the amendment ends it.
  const { id: order } = await reserve()
  const second = await accept(deal, [item('sails', 4, 80), cover], { amendsQuoteId: first })
  expect(await call('ada', `GET /entities/PaymentOrder/${order}`)).toMatchObject({ state: 'EXPIRED' })
  expect(await reserve()).toBe('409 INVOICE_NOT_AGREED')
  credit(whole!, 100) // 80 too much, and 20 out of kindness
  await endWaits('readAllBooks')
  await vi.waitFor(async () => expect(await reserve()).toMatchObject({ state: 'READY' }))
  // 450 less 100 makes 350, though 370 are agreed. The 20 given beyond the surplus are still not
  // invoiced again.
  expect(await readLeft(deal)).toEqual([])
  // Back at 450, the next invoice asks for the 80 by which the price has risen since the
  // amendment, not for the 100 that were credited. It amends `second`, as `first` has been
  // replaced by then.
  await accept(deal, [sails, cover], { amendsQuoteId: second })
  expect(await invoice(deal)).toMatchObject({ total: '80', lines: [{ line: 'sails~rise' }] })
  expect(await readLeft(deal)).toEqual([])
})

test('what accounting has given back a minute ago the next invoice does not take back once more', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  const whole = await invoice(first)
  await accept(deal, [sails, item('lamp', 1, 80)], { amendsQuoteId: first })
  // Nothing here observes the invoice or ends a wait, so the next invoice has to take account of
  // the credit by itself. The cover's 50 are given back already, which leaves the lamp's 80 in
  // full and not 80 - 50 = 30.
  credit(whole!, 50)
  expect(await invoice(deal)).toMatchObject({ total: '80', lines: [{ name: 'lamp' }] })
})

test.for([
  { change: 'called something else', again: 'pass', left: [{ name: 'Harbour pass', quantity: '1', amount: '100' }] },
  {
    change: 'replaced by another one in its row',
    again: 'mooring',
    left: [
      { name: 'Harbour pass', quantity: '3', amount: '300' },
      { name: 'Season pass: taken back', quantity: '-2', amount: '-200' },
    ],
  },
])('after an amendment with a product that is $change, the next invoice has what is left', async row => {
  const save = (product: object) =>
    ask('saveProduct', { unit: 'item', unitPrice: '100', currency: 'IRR', ...product }) as Promise<
      RecordOf<'CrmProduct'>
    >
  const pass = await save({ name: 'Season pass' })
  const mooring = await save({ name: 'Harbour pass' })
  const deal = await openDeal()
  const first = await accept(deal, [item('Season pass', 2, 100)], {}, [pass.id])
  await invoice(first)
  const isSame = row.again === 'pass'
  // The line's id works against the product on purpose: the same product comes under a new id, and
  // another product under the old one. Two of three pieces are already invoiced in the first case,
  // which leaves one. In the second, all three are new and the two old ones are taken back.
  const again = { ...item('Harbour pass', 3, 100), id: isSame ? 'anew' : 'Season pass' }
  await accept(deal, [again], { amendsQuoteId: first }, [isSame ? pass.id : mooring.id])
  expect((await invoice(deal))?.lines).toMatchObject(row.left)
})

test.for([
  { by: 'an amendment', isVersion: false },
  { by: 'a later version', isVersion: true },
])(
  'what $by has taken back of an invoice that accounting has cancelled since is invoiced again',
  async ({ isVersion }) => {
    const deal = await openDeal()
    const first = await accept(deal, [sails])
    const whole = await invoice(first)
    const engine = [item('engine', 1, 1000)]
    await (isVersion ? acceptNext(first, 1, engine) : accept(deal, engine, { amendsQuoteId: first }))
    // The engine costs 1000, and the 400 for the sails are taken back on the same invoice.
    expect((await invoice(deal))?.total).toBe('600')
    Object.assign(moveOf(whole!), { state: 'cancel', write_date: '2999-01-01 00:00:00' })
    await ask('observeInvoice', { invoice_id: whole!.id })
    // With the first invoice cancelled, its 400 no longer count, but the second had already taken
    // them back. Only 600 of the agreed 1000 are invoiced then, so the 400 come back on an invoice
    // of their own.
    expect(await invoice(deal)).toMatchObject({ total: '400', lines: [{ name: 'sails: taken back too much' }] })
    expect(await invoice(deal)).toBeUndefined()
  },
)

// The three invoices come to 3 × (333,335 + 33,334) = 1,100,007. Without tax 1,000,005 are agreed,
// which is 100,002 too much; with 9% it is 1,090,005 after rounding, and so 10,002 too much.
test.for([
  { change: 'without tax', from: 1000, to: 0, over: '100002' },
  { change: 'with a lower tax', from: 1000, to: 900, over: '10002' },
  // Each of three invoices rounds its tax up.
  { change: 'with the same tax', from: 1000, to: 1000, over: undefined },
  { change: 'without tax, where only accounting has added one', from: 0, to: 0, over: undefined },
])('after an amendment $change, nobody is asked for more than they have accepted', async ({ from, to, over }) => {
  const boats = (taxBps: number) => [{ ...item('boats', 3, 333_335), taxBps }]
  const deal = await openDeal()
  const first = await accept(deal, boats(from))
  const made: NonNullable<Awaited<ReturnType<typeof invoice>>>[] = []
  for (let count = 0; count < 3; count++) made.push((await invoice(first, { boats: '1' }, from ? 5 : null))!)
  /** Whoever keeps the books gives each invoice another tax. */
  async function correct(tax: number) {
    for (const draft of made) {
      const amount = 333_335 + tax
      // The untaxed amount stays as it is, so the difference counts as tax. The whole sum is still
      // unpaid.
      Object.assign(moveOf(draft), { amount_total: amount, amount_residual: amount })
      await ask('observeInvoice', { invoice_id: draft.id })
    }
  }
  await correct(33_334) // it rounds to rials, and adds a tax where we have chosen none
  const second = await accept(deal, boats(to), { amendsQuoteId: first })
  const [found] = await ask('readOverInvoiced', { record_id: deal })
  // `over && true` gives true where a surplus is expected and undefined where none is, so both
  // fields are checked at once.
  expect([found?.amount, found?.isTaxed]).toEqual([over, over && true])
  const reserve = async () => {
    const [{ id: resourceId, record_revision: resourceRevision }] = await invoicesOf(first)
    const reserved = await ask('reservePayment', { resourceId, resourceRevision })
    return reserved.state ?? reserved
  }
  expect(await reserve()).toBe(over ? '409 INVOICE_NOT_AGREED' : 'READY')
  if (!over) return
  expect(await invoice(second)).toBeUndefined()
  // The tax is set to what was accepted last: 0, or 30,000 for 9% of 333,335. Three times 363,335
  // is then exactly the agreed 1,090,005, and the invoice can be paid again.
  await correct(Math.round((333_335 * to) / 10_000))
  expect(await reserve()).toBe('READY')
})

test('of what is too much exactly as much is left as accounting has not given back yet', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [{ ...sails, taxBps: 1000 }])
  await invoice(first, { sails: '1' }, 5)
  const rest = await invoice(first, { sails: '3' }, null)
  await accept(deal, [{ ...item('sails', 3, 80), taxBps: 1000 }], { amendsQuoteId: first })
  credit(rest!, 60)
  await ask('observeInvoice', { invoice_id: rest!.id })
  // Without taxes 400 were invoiced and 3 × 80 = 240 are agreed. Of the 160 too much, 60 have been
  // credited. The two invoices differ in tax, which must not blur this.
  expect(await ask('readOverInvoiced', { record_id: deal })).toMatchObject([{ amount: '100' }])
})

test('a tax that was left out of the invoices is not asked for once the customer agrees to something else for the same', async () => {
  const deal = await openDeal()
  const withTax = (line: Item) => ({ ...line, taxBps: 1000 })
  const first = await accept(deal, [withTax(sails)])
  await invoice(first, undefined, null)
  await accept(deal, [withTax(item('engine', 1, 400))], { amendsQuoteId: first })
  // Both quotations come to 400 and 40 of tax. The invoice left out the 40, and an amendment for
  // the same sum is no reason to ask for them now.
  expect(await readLeft(deal)).toEqual([])
})

test.for([
  { given: 'taxes', isTax: true },
  { given: 'an amount without taxes', isTax: false },
])('once accounting has given back $given for what is too much with taxes, nothing is left to invoice', async row => {
  const deal = await openDeal()
  const first = await accept(deal, [hull, oarsWith(1000)])
  const whole = (await invoice(deal))!
  await accept(deal, [hull, item('canvas', 1, 10_500)], { amendsQuoteId: first })
  // 50,000 + 10,000 + 1,000 of tax were invoiced and 60,500 are agreed without tax. That is 500
  // too much with taxes, though it is 500 too little without them. Even where the credit lowers
  // the untaxed sum further, nothing may be left to invoice.
  expect(await ask('readOverInvoiced', { record_id: deal })).toMatchObject([{ amount: '500', isTaxed: true }])
  credit(whole, 500, row.isTax)
  await ask('observeInvoice', { invoice_id: whole.id })
  expect(await ask('readOverInvoiced', { record_id: deal })).toEqual([])
  expect(await readLeft(deal)).toEqual([])
})

/** Says whether quotations can be changed after the customer has accepted them. */
async function letEdit(isAllowed: boolean) {
  // The policy belongs to the whole workspace, so whoever allows edits has to forbid them again,
  // or later tests run under other rules.
  const usual = { enabled: false, timezone: '', conditionMode: 'ANY', approvalMode: 'ANY', allowSelfApproval: false }
  const documentRules = { editableStatuses: ['ACCEPTED'], maxEditDays: null, allowDuplicateProducts: true }
  const [policy] = await call('ada', 'GET /entities/CrmApprovalPolicy')
  // Before the first publication there is no policy, and id and revision are then undefined.
  // Afterwards the current ones are passed, so the same policy is replaced each time.
  const { id, record_revision: revision } = policy ?? {}
  const rules = { ...usual, documentRules: isAllowed ? documentRules : null, conditions: [], reviewers: [] }
  expect(await ask('publishPolicy', { ...rules, id, revision })).toBeTypeOf('object')
}

const taxed = [sails, cover].map(line => ({ ...line, taxBps: 1000 }))
// A waiting draft goes through if what it asks for is still agreed, as with an extra lamp or a
// next version that nobody has accepted. It is cancelled once a price, a quantity or a tax in it
// no longer fits, even if the customer agrees to a higher price.
test.for([
  { change: 'a next version is begun', to: undefined, state: 'CONFIRMED' },
  { change: 'the customer agrees to more', to: [...taxed, item('lamp', 1, 30)], state: 'CONFIRMED' },
  {
    change: 'the customer agrees to a higher price',
    to: [taxed[0]!, { ...taxed[1]!, unitPrice: '60' }],
    state: 'CANCELLED',
  },
  { change: 'the customer agrees to fewer pieces', to: [{ ...taxed[0]!, quantity: '2' }, cover], state: 'CANCELLED' },
  { change: 'the customer agrees to less tax', to: [sails, cover], state: 'CANCELLED' },
])('once $change, a draft that has waited for Odoo is $state', async ({ to, state }) => {
  const deal = await openDeal()
  const first = await accept(deal, taxed)
  const told = () => call('ada', 'GET /entities/InboxItem?type=CRM_INVOICE_CANCELLED')
  // The inbox is shared by all rows and tests, so only the difference counts.
  const before = (await told()).length
  // Odoo has to be away before the draft is created; otherwise the draft could be confirmed before
  // the customer agrees to anything else.
  odoo.hooks.isAway = true
  const { id } = (await createDraft(first, undefined, 5))!
  if (to) await accept(deal, to, { amendsQuoteId: first })
  else {
    await letEdit(true)
    await ask('saveQuoteVersion', { record_id: first, version: 1, document: toDocument([cover]) })
    await letEdit(false)
  }
  odoo.hooks.isAway = false
  await vi.waitFor(async () => {
    // The wait is ended on every try, since a failed attempt to submit may be followed by another
    // wait.
    await endWaits('submitInvoice')
    expect(await ask('invoiceStatus', { invoice_id: id })).toMatchObject({ state })
  })
  // One message is expected for a cancelled draft and none for a confirmed one.
  await expect.poll(async () => (await told()).length - before).toBe(Number(state === 'CANCELLED'))
})

test('a list of quotations adds up what is agreed, also while the next version of an amendment is written', async () => {
  const readSum = async () => {
    const { groups } = await ask('countRecords', { kind: 'QUOTE', filters: {}, today: '2026-03-01' })
    const accepted = (groups as RecordGroup[]).find(({ value }) => value === 'ACCEPTED')
    return Number(accepted?.sums[0]?.sum ?? 0)
  }
  // Other tests leave accepted quotations in the workspace, so sums are compared with the one from
  // before.
  const before = await readSum()
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  const second = await accept(deal, [sails], { amendsQuoteId: first })
  // The amendment alone counts: 400, and not 450 + 400 for both.
  expect((await readSum()) - before).toBe(400)
  const file = { source: 'QUOTE' as const, columns: ['status'] }
  const { reviewHash } = await ask('previewExport', file)
  const made = await ask('downloadExport', { ...file, reviewHash, language: 'en', timeZone: 'UTC' })
  expect(made).toBeTypeOf('object')
  // The newest come first.
  expect(made.text.split('\r\n').slice(1, 3)).toEqual(['"Accepted"', '"Accepted · Amended"'])
  await letEdit(true)
  const document = toDocument([cover], { amendsQuoteId: first })
  // With a next version saved, the amendment no longer counts among the accepted quotations. The
  // one it replaced must not take its place in the sum, as `readReplaced` still names it.
  await ask('saveQuoteVersion', { record_id: second, version: 1, document })
  await letEdit(false)
  expect((await readSum()) - before).toBe(0)
  expect(await ask('readReplaced', { record_id: [first, second] })).toEqual([first])
})

test('what was invoiced for an amendment that was voided since is not invoiced again for what it had replaced', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  const second = await accept(deal, [sails], { amendsQuoteId: first })
  await invoice(second, { sails: '3' })
  await letEdit(true)
  const document = toDocument([sails], { amendsQuoteId: first })
  await ask('saveQuoteVersion', { record_id: second, version: 1, document })
  await letEdit(false)
  await ask('issueQuotation', { record_id: second, version: 2 })
  expect(await ask('voidNumber', { record_id: second, version: 2, reason: 'Wrong boat' })).toBeTypeOf('object')
  // With the amendment voided, the first quotation holds again with its four sails and the cover.
  // The three sails invoiced for the amendment still count against it.
  expect(await readLeft(deal)).toEqual(['1 sails', '1 cover'])
})

test.for([
  { accepted: 'had accepted', taxBps: 1000, over: '9' },
  { accepted: 'had not accepted', taxBps: 0, over: undefined },
])('pieces that are taken back name their product, with the tax that the customer $accepted', async row => {
  const { taxBps, over } = row
  const deal = await openDeal()
  const first = await accept(deal, [{ ...sails, taxBps }])
  await invoice(first, { sails: '3' }, 5)
  await accept(deal, [item('sails', 1, 90), item('engine', 1, 500)], { amendsQuoteId: first })
  // The net sum is 500 - 200 - 10 = 290. The two corrections carry the tax of the invoice they
  // correct, 10% of -210, so with taxes it is 269. The 9 that are too much at the end count only
  // if the customer had accepted the tax before.
  const { total, lines, review } = (await invoice(deal))!
  // 330 with taxes before, 269 with this one, and 590 are agreed.
  expect(review.wholeWithTaxes).toEqual({ invoiced: '599', agreed: '590', isTooMuch: !!over })
  expect(review.acceptedWithTaxes).toBe('290')
  expect(total).toBe('290')
  expect(lines).toMatchObject([
    { name: 'engine', amount: '500', taxId: null },
    { name: 'sails: taken back', quantity: '-2', amount: '-200', productId: 3, taxId: 5 },
    { name: 'sails: lower price', quantity: '1', amount: '-10', productId: null, taxId: 5 },
  ])
  expect((await ask('readOverInvoiced', { record_id: deal }))[0]?.amount).toBe(over)
})

test('once a later version is accepted, nobody pays for more than it names, and the next invoice takes that back', async () => {
  const deal = await openDeal()
  const quote = await accept(deal, [sails, cover])
  await invoice(quote)
  const reserve = async () => {
    const [{ id: resourceId, record_revision: resourceRevision }] = await invoicesOf(quote)
    return ask('reservePayment', { resourceId, resourceRevision })
  }
  const { id: order } = await reserve()
  await acceptNext(quote, 1, [sails])
  expect(await call('ada', `GET /entities/PaymentOrder/${order}`)).toMatchObject({ state: 'EXPIRED' })
  expect(await reserve()).toBe('409 INVOICE_NOT_AGREED')
  expect(await ask('readOverInvoiced', { record_id: deal })).toMatchObject([{ amount: '50' }])
  // The earlier surplus of 50 is settled against the lamp: 80 - 50 = 30. The invoices then come to
  // the 480 that are agreed, which is why the first one can be paid again below.
  await acceptNext(quote, 2, [sails, item('lamp', 1, 80)])
  expect(await invoice(deal)).toMatchObject({
    total: '30',
    lines: [{ name: 'lamp' }, { name: 'cover: taken back', amount: '-50' }],
  })
  expect(await reserve()).toMatchObject({ state: 'READY' })
})

test('whoever reads no accounting system learns only that more was invoiced, and who sees no amounts nothing', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails])
  await invoice(first)
  await accept(deal, [item('sails', 1, 100)], { amendsQuoteId: first })
  /** What Bea learns, whose deal it is. */
  async function readAs(permissions: Record<string, boolean>) {
    // The permissions are replaced as a whole on each call, so the second call has to name
    // 'crm.access' again. `call` is used directly afterwards because `ask` speaks as Ada.
    await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
      const inside = c.systemIn('workspace')
      await inside.update('CrmRecord', deal, { owner_email: 'bea@example.com' })
      await inside.update('WorkspaceMembership', 'member-bea', { permissions })
    })
    return (await call('bea', 'POST /functions/readOverInvoiced', { record_id: deal })).data
  }
  expect(await readAs({ 'crm.access': true })).toEqual([{ invoices: [] }])
  expect(await readAs({ 'crm.access': true, 'crm.fields.amount.read': false })).toEqual([])
})

test('only the quotation that holds can be amended, and an offer for an older one can not be accepted any more', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  // Both offers are made while the first quotation still holds. An offer alone replaces nothing;
  // the one accepted first wins, and the other has to be rewritten to amend it.
  const [second, third] = [
    await offer(deal, [sails], { amendsQuoteId: first }),
    await offer(deal, [cover], { amendsQuoteId: first }),
  ]
  expect(await ask('readReplacement', { record_id: first })).toBeNull()
  await noteAccepted(second)
  expect(await ask('readReplacement', { record_id: first })).toMatchObject({ record_id: second, title: 'Boat' })
  expect(await noteAccepted(third)).toBe('409 CRM_QUOTE_OVERTAKEN')
  expect(await ask('readReplacement', { record_id: third })).toMatchObject({ record_id: second })
  const saveNext = (amendsQuoteId: string, currency = 'IRR') => {
    const document = toDocument([cover], { amendsQuoteId, currency })
    return ask('saveQuoteVersion', { record_id: third, version: 1, document })
  }
  expect(await saveNext(first)).toBe('409 CRM_QUOTE_REPLACED')
  await invoice(second, { sails: '1' })
  // One sail is invoiced by now, so the other currency is tried on a deal that already has an
  // invoice in IRR.
  expect(await saveNext(second, 'EUR')).toBe('409 CRM_QUOTE_OTHER_CURRENCY')
  expect(await saveNext(second)).toMatchObject({ version: 2, snapshot: { amends: { replaces: true } } })
  await ask('issueQuotation', { record_id: third, version: 2 })
  expect(await noteAccepted(third, 2)).toMatchObject({ status: 'ACCEPTED' })
  expect(await ask('readAcceptedTotal', { deal_id: deal })).toEqual({ amount: '50', currency: 'IRR' })
})

test('what an amendment has replaced gets no later version that would hold beside it', async () => {
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  const second = await offer(deal, [sails], { amendsQuoteId: first })
  // Edits stay allowed until both refusals below have been seen, so these come from the
  // replacement and not from the policy.
  await letEdit(true)
  const saveNext = (version: number, others = {}) =>
    ask('saveQuoteVersion', { record_id: first, version, document: toDocument([cover], others) })
  // At this point the amendment is merely offered, so a next version can still be saved. Once the
  // amendment is accepted, that version can be neither followed by another nor issued.
  expect(await saveNext(1)).toMatchObject({ version: 2 })
  await noteAccepted(second)
  // Nor do two of them amend each other.
  for (const others of [{}, { amendsQuoteId: second }]) expect(await saveNext(2, others)).toMatch(/^409/)
  await letEdit(false)
  expect(await ask('issueQuotation', { record_id: first, version: 2 })).toBe('409 CRM_QUOTE_REPLACED')
  expect(await ask('readReplacement', { record_id: first })).toMatchObject({ record_id: second })
  expect(await ask('readAcceptedTotal', { deal_id: deal })).toMatchObject({ amount: '400' })
})

test('periods that begin before an amendment stay as they were agreed, and none is invoiced twice', async () => {
  const deal = await openDeal()
  const repeats = (startDate: string) => ({ recurrence: { frequency: 'MONTHLY', startDate, cycles: 3 } })
  const first = await accept(deal, [sails], repeats('2026-01-01'))
  const cyclesOf = async (record_id: string) => (await ask('invoiceOptions', { record_id })).quotes[0]?.cycles
  expect(await cyclesOf(first)).toEqual(['2026-01-01', '2026-02-01', '2026-03-01'])
  const second = await accept(deal, [cover], { ...repeats('2026-02-15'), amendsQuoteId: first })
  // The amendment starts on 15 February. The periods from 1 January and 1 February begin before
  // that and stay with the first quotation; the one from 1 March is dropped.
  expect(await cyclesOf(first)).toEqual(['2026-01-01', '2026-02-01'])
  expect(await cyclesOf(second)).toEqual(['2026-02-15', '2026-03-15', '2026-04-15'])
  expect(await ask('readAcceptedTotal', { deal_id: deal })).toEqual({ amount: '50', currency: 'IRR' })
  expect(await ask('readOverInvoiced', { record_id: deal })).toEqual([])
})

test('what costs nothing is not invoiced twice either', async () => {
  const gift = item('gift', 1, 0)
  const once = await accept(await openDeal(), [gift, cover])
  await invoice(once, { gift: '1' })
  // An amount of 0 cannot tell whether the gift was invoiced, so this has to go by quantity, and
  // by period for the monthly one below.
  expect(await readLeft(once)).toEqual(['1 cover'])
  const recurrence = { frequency: 'MONTHLY', startDate: '2026-01-01', cycles: 2 }
  const monthly = await accept(await openDeal(), [gift], { recurrence })
  await invoice(monthly)
  expect((await ask('invoiceOptions', { record_id: monthly })).quotes).toMatchObject([{ cycles: ['2026-02-01'] }])
})

test('a disconnected accounting system is not asked again by whoever invoices the rest elsewhere', async () => {
  const { id: connection_id } = await ask('connectProvider', {
    profileId: 'former',
    name: 'Old',
    enabled: true,
    ...odooKey,
  })
  const account = await ask('takeAccount', { connection_id, externalId: '7' })
  const { id: former } = await bindAccount(ask, 'sara', account.resource_id)
  const deal = await openDeal()
  const first = await accept(deal, [sails, cover])
  // `invoice` would look for this draft at the first host, so it is made and awaited here without
  // being posted.
  const { id: invoice_id } = (await createDraft(first, { sails: '1' }, undefined, former))!
  const isMade = async () => expect(await ask('invoiceStatus', { invoice_id })).toMatchObject({ state: 'CONFIRMED' })
  await vi.waitFor(isMade)
  const change = { connection_id, mode: 'ODOO18', disconnected: true }
  const { reviewHash } = await ask('reviewConnection', change)
  await ask('connectionLifecycle', { ...change, reviewHash })
  // Closed only after the disconnection, so that the rest, 450 - 100 = 350, has to be worked out
  // from what is already known.
  formerOdoo.hooks.isClosed = true
  expect(await invoice(first)).toMatchObject({ total: '350' })
  expect(await call('ada', `GET /entities/CrmAccountingConnection/${connection_id}`)).toMatchObject({
    status: 'CONNECTED',
  })
})

test('what the customer has accepted holds until they accept a later version, and not once it is put away', async () => {
  const deal = await openDeal()
  const quote = await accept(deal, [sails, cover])
  const holds = async () => [(await ask('readAcceptedTotal', { deal_id: deal }))?.amount, await readLeft(deal)]
  const all = ['450', ['4 sails', '1 cover']]
  expect(await holds()).toEqual(all)
  await letEdit(true)
  await ask('saveQuoteVersion', { record_id: quote, version: 1, document: toDocument([cover]) })
  await letEdit(false)
  // Neither a saved version, nor an issued one, nor one the customer declines changes what holds;
  // that takes an acceptance.
  expect(await holds()).toEqual(all)
  await ask('issueQuotation', { record_id: quote, version: 2 })
  await ask('noteQuoteAnswer', { record_id: quote, version: 2, status: 'DECLINED', evidence: 'Too dear.' })
  expect(await holds()).toEqual(all)
  await invoice(deal, { sails: '1' })
  expect(await readLeft(deal)).toEqual(['3 sails', '1 cover'])

  const mistaken = await accept(deal, [item('engine', 1, 900)])
  const archive = (archived: boolean) => ask('archiveRecord', { record_id: mistaken, archived })
  await archive(true)
  expect(await holds()).toEqual(['450', ['3 sails', '1 cover']])
  await archive(false)
  // Two quotations now hold for the deal, and sorting keeps the check independent of their order.
  expect((await readLeft(deal)).toSorted()).toEqual(['1 cover', '1 engine', '3 sails'])
})

test('what accounting has invoiced by itself is not invoiced again once it is linked to its quotation', async () => {
  const deal = await openDeal()
  const quote = await accept(deal, taxed)
  /** Somebody makes an invoice at Odoo, and a colleague says here what it is for. */
  async function linkInvoice(name: string, untaxed: number) {
    // Ids from 20,000 on keep these rows apart from the credit notes, which are numbered from
    // 10,000. The other fields come from the first row of the table, so one has to exist by then.
    const id = 20_000 + moves.length
    const sums = { amount_total: untaxed * 1.1, amount_untaxed: untaxed, amount_residual: untaxed * 1.1 }
    const { commercial_partner_id, company_id, currency_id } = moves[0]!
    const about = { commercial_partner_id, company_id, currency_id, move_type: 'out_invoice', state: 'posted' }
    moves.push({
      ...moves[0]!,
      ...about,
      ...sums,
      id,
      name,
      ref: '',
      payment_state: 'not_paid',
      write_date: '2999-01-01 00:00:00',
    })
    await endWaits('readAllBooks')
    // The link needs the id of the record that the server makes when it reads the books, so this
    // waits for it to show up as posted.
    const linked = await vi.waitFor(async () => {
      const [found] = await call('ada', `GET /entities/CrmAccountingResource?number=${name}`)
      expect(found).toMatchObject({ state: 'POSTED' })
      return { record_id: quote, resource_id: found.id, quoteVersionId: null }
    })
    const { reviewHash } = await ask('reviewLink', linked)
    return (await ask('saveLink', { ...linked, reviewHash })).id as string
  }
  await linkInvoice('BY-HAND-1', 50)
  const { review } = (await invoice(deal, { sails: '1' }))!
  expect(review.madeElsewhere).toEqual(['BY-HAND-1'])
  const reference_id = await linkInvoice('BY-HAND-2', 300)
  // 50 and 300 made by hand and 100 from here are the whole 450 without taxes. After the second
  // link ends, the quantities are back to three sails and the cover, since an amount made by hand
  // names no items.
  expect(await readLeft(deal)).toEqual([])
  const ended = { record_id: quote, reference_id, retired: true }
  const { reviewHash } = await ask('reviewLinkLifecycle', ended)
  await ask('linkLifecycle', { ...ended, reviewHash })
  expect(await readLeft(deal)).toEqual(['3 sails', '1 cover'])

  // It still counts once the customer has accepted something else in place of that quotation.
  const changed = await accept(deal, [taxed[0]!], { amendsQuoteId: quote })
  // The first link counts for the amendment too, while the one that was ended stays out.
  expect((await invoice(changed, { sails: '1' }))?.review.madeElsewhere).toEqual(['BY-HAND-1'])
})
