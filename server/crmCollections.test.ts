/*
 * Drives the CRM's collections, payment promises, sales targets, commissions and accounting
 * connections through the server's own functions, with a local Odoo host behind them. The code
 * before the first test builds one workspace: a customer, a pipeline, Bea's won deal and two
 * invoices linked to it. The tests share that workspace and run in order, so what one leaves
 * behind (promises, a changed paid amount, connections, Odoo rows) is what later ones reckon with.
 * Changes go either through `ask`, which speaks as a person and meets the permission checks, or
 * through `inside`, which writes entities as the system. The last test erases the customer that
 * the others build on.
 */
import { afterAll, expect, test, vi } from 'vitest'
import type { Balance } from '#common/crm/accounting/functions.ts'
import type { CollectionTotal } from '#common/crm/collections/functions.ts'
import type { Feature, Writes } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { eraseProfiles } from '#server/crm/lifecycle/eraseProfiles.ts'
import { openTestDoor } from '#tests/door.ts'
import { odooKey, startOdooHost } from '#tests/odooHost.ts'
import { addSampleInvoices, bindAccount, importRows, sampleRow } from '#tests/sampleInvoices.ts'

// Timelines ask every feature that tells something of a record.
const features = import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true })
/**
 * The host has to be up before the door is opened, since the door takes its settings.
 */
const odoo = await startOdooHost()
afterAll(() => odoo.stop())
const { call, door, endWaits } = await openTestDoor(Object.values(features), odoo.settings)
/**
 * Gives back the data of an answer, or the answer itself when it carries none. That is why a
 * refusal can be compared as a plain string such as '409 CRM_BALANCE_CHANGED'.
 */
const ask = async (person: string, name: string, input: object = {}) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
/**
 * Writes entities directly as the workspace system, for states that no function call here brings
 * about, such as a paid order or a retired link.
 */
const inside = <Answer>(work: (c: Writes) => Promise<Answer>) =>
  door.change({ account: 'ada', email: 'ada@example.com' }, c => work(c.systemIn('workspace')))
// Bea starts with nothing but access to the CRM. The commission test later adds crm.revenue to
// tell the two apart.
await inside(c => c.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] }))
const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name: 'Linden' })
/**
 * The key is the name in lower case, so 'Won' becomes 'won'. The category, not the name, is what
 * sets the second stage apart as won.
 */
const stage = (name: string, category = 'OPEN') => ({ key: name.toLowerCase(), name, category, probability: 50 })
const { stages } = await ask('ada', 'configurePipeline', { name: 'Sales', stages: [stage('New'), stage('Won', 'WON')] })
/**
 * Deals land in the stage at index 1, Won, unless told otherwise, and belong to whoever saves
 * them. Targets and commissions below depend on both.
 */
const add = async (title: string, person = 'bea', at = 1) =>
  (await ask(person, 'saveRecord', { kind: 'DEAL', title, customer_id, stage_id: stages[at].id })).id as string
const spring = await add('Spring order')

const asAda = (name: string, input: object) => ask('ada', name, input)
const resources = () => call('ada', 'GET /entities/CrmAccountingResource')
const { connection, binding, open, paid } = await addSampleInvoices(asAda, customer_id, resources)
/**
 * Without a fourth argument the link uses the binding of the sample invoices. Invoices from Odoo
 * need the binding of their own account, as its id and connection differ.
 */
const link = (record_id: string, resource_id: string, { id, connection_id } = binding) =>
  inside(c =>
    c.create('CrmAccountingLink', {
      record_id,
      resource_id,
      connection_id,
      binding_id: id,
      retired: false,
      reviewed: { sourceGeneration: 1, sourceIdentityRevision: 1 },
    }),
  )
await link(spring, open.id)
await link(spring, paid.id)
/**
 * Reads the connection again first, because saving access takes the present revision and each save
 * may have moved it on.
 */
const letIn = async (team: string) => {
  const [now] = await call('ada', 'GET /entities/CrmAccountingConnection')
  const access = [{ team_id: team, grants: ['READ'] }]
  return ask('ada', 'saveAccess', { connection_id: connection.id, revision: now.record_revision, access })
}
const today = '2026-03-10'
/**
 * A `today` in the input wins over the default, as it is spread last.
 */
const list = async (person: string, input: object = {}) =>
  (await ask(person, 'listCollections', { today, ...input })).rows

test('an invoice is owed once, and only those know of it who read it and a record of it', async () => {
  // Two deals now hold the same invoice. The list must still show one row, under the first deal,
  // and the sum must stay 40 for 1 invoice instead of 80 for 2.
  const second = await add('Summer order', 'ada')
  await link(second, open.id)
  expect(await list('ada')).toMatchObject([{ id: open.id, recordTitle: 'Spring order', outstanding: '40' }])
  expect(await ask('ada', 'sumCollections')).toEqual([
    { currency: 'EUR', amountUnit: 'EUR', outstanding: '40', invoices: 1 },
  ])
  expect(await ask('ada', 'planCredit', { today })).toMatchObject({
    items: [{ accountExternalId: 'C-1', outstanding: '40', overdue: '40', availableCredit: null }],
  })
  // The text is looked for in the invoice number, the title of the record and the name of the
  // customer, whatever the case of the letters.
  for (const text of ['2026-001', 'spring', 'LINDEN']) expect(await list('ada', { text })).toHaveLength(1)
  expect(await list('ada', { text: 'autumn' })).toEqual([])
  // Bea owns the Spring order but cannot read the connection yet. She gets empty lists, not a
  // refusal.
  expect(await list('bea')).toEqual([])
  expect(await ask('bea', 'sumCollections')).toEqual([])
  // Being in a team with READ is the half that Bea lacked; her own deal was the other half.
  const { id: team } = await inside(c => c.create('Team', { name: 'Sales', member_emails: ['bea@example.com'] }))
  await letIn(team)
  const at = `${today}T00:00:00.000Z`
  const asked = { state: 'PENDING' as const, state_at: at, ends_at: at, amount: '400', label: '2026-001' }
  const order = await inside(c => c.create('PaymentOrder', { ...asked, resourceId: open.id }))
  // A pending payment shows to Ada but not to Bea, who gets null until it is paid.
  expect(await list('ada')).toMatchObject([{ payment: { state: 'PENDING' } }])
  expect(await list('bea')).toMatchObject([{ recordTitle: 'Spring order', canPromise: true, payment: null }])
  await inside(c => c.update('PaymentOrder', order.id, { state: 'PAID' }))
  expect(await list('bea')).toMatchObject([{ payment: { state: 'PAID' } }]) // or she would ask for it again
  // Asked for by its invoice, the order shows its refund state to Bea too.
  await inside(c => c.update('PaymentOrder', order.id, { state: 'REFUND_REQUESTED' }))
  expect(await ask('bea', 'listInvoiceOrders', { resourceId: [open.id] })).toMatchObject([
    { state: 'REFUND_REQUESTED' },
  ])
  // Archiving the deal does not take the invoice off Bea's list: the money is still owed.
  await inside(c => c.update('CrmRecord', spring, { archived_at: '2026-03-01T00:00:00.000Z' }))
  expect(await list('bea')).toHaveLength(1)
  // Undone because the following tests go on with this deal.
  await inside(c => c.update('CrmRecord', spring, { archived_at: null }))
})

test('a promise is about the balance as it was, and stands in the work of its owner when its day has passed', async () => {
  const promise = {
    recordId: spring,
    resourceId: open.id,
    observation: 1,
    amount: '40',
    promisedOn: '2026-03-13',
    note: 'After the board has met.',
    state: 'OPEN',
    reviewed: true,
  }
  // Both calls are the same and neither names an earlier promise in `before`, so just one of them
  // can be the first. The other must be refused, or the invoice would have two open promises.
  const both = await Promise.all([ask('bea', 'savePromise', promise), ask('bea', 'savePromise', promise)])
  expect(both.filter(answer => answer === '409 CRM_BALANCE_CHANGED')).toHaveLength(1)
  expect(await list('bea')).toMatchObject([
    { promise: { amount: '40' }, promiseNeedsReview: false, overduePromise: false },
  ])
  // The promised day itself still counts as in time: promised for the 13th, the promise is late
  // from the 14th on.
  expect(await ask('bea', 'listLatePromises', { today: '2026-03-13' })).toEqual([])
  expect(await ask('bea', 'listLatePromises', { today: '2026-03-14' })).toMatchObject([
    { recordTitle: 'Spring order', number: '2026-001', promisedOn: '2026-03-13' },
  ])
  // Ada can see the invoice, but the promise stands with Bea's deal and so in Bea's work.
  expect(await ask('ada', 'listLatePromises', { today: '2026-03-14' })).toEqual([])
  // The invoice belongs to Ada's order alone, as it turns out.
  const [spot] = await inside(c => c.list('CrmAccountingLink', { query: { record_id: spring, resource_id: open.id } }))
  // With the link to the Spring order retired, the invoice hangs on the Summer order alone, and
  // the late promise moves from Bea to Ada. The promise itself is not touched.
  await inside(c => c.update('CrmAccountingLink', spot!.id, { retired: true }))
  expect(await ask('bea', 'listLatePromises', { today: '2026-03-14' })).toEqual([])
  expect(await ask('ada', 'listLatePromises', { today: '2026-03-14' })).toMatchObject([{ recordTitle: 'Summer order' }])
  // Later tests count on the invoice being linked to both deals.
  await inside(c => c.update('CrmAccountingLink', spot!.id, { retired: false }))

  const [now] = await call('ada', 'GET /entities/CrmAccountingConnection')
  // The same external id with a higher version is a new observation of the known invoice, not a
  // second invoice. What is owed falls from 40 to 25.
  const row = { externalId: 'I-1', version: '2', asOf: '2026-03-11T09:00:00.000Z', accountExternalId: 'C-1' }
  const facts = { number: '2026-001', currency: 'EUR', amountUnit: 'EUR', total: '100', paid: '75', outstanding: '25' }
  await importRows(asAda, now, [sampleRow({ ...row, ...facts, net: '80', issuedOn: '2026-02-01' })])
  const [{ promise: known, promiseNeedsReview }] = await list('bea')
  // The promise of 40 was made on observation 1. The balance has changed since, so somebody has to
  // look at it again.
  expect(promiseNeedsReview).toBe(true)
  const next = { ...promise, before: known.id, amount: '25' }
  // Amount and `before` are right, but the input still says observation 1. It is refused until it
  // names observation 2, so nobody promises on a balance they have not seen.
  expect(await ask('bea', 'savePromise', next)).toBe('409 CRM_BALANCE_CHANGED')
  expect(await ask('bea', 'savePromise', { ...next, observation: 2 })).toHaveProperty('promise_id')
  const { rows } = await ask('bea', 'getCrmActivity', { record_id: spring })
  const promised = rows.filter(({ kind }: { kind: string }) => kind === 'PAYMENT_PROMISED')
  // The newer promise comes first, and the one it replaced stays in the timeline.
  expect(promised.map(({ amount }: { amount: string }) => amount)).toEqual(['25', '40'])
})

test('targets and commissions follow the first who has won the deals of an invoice', async () => {
  // Commission rules below use the real day of the run, not `today`: money counts by the day it
  // was observed here, whatever date the imported rows bear. UTC matches the time zone of the
  // rules.
  const day = new Date().toISOString().slice(0, 10)
  const target = {
    label: 'Bea',
    scope: 'REP',
    scopeId: 'bea@example.com',
    target: '1000',
    currency: 'EUR',
    amountUnit: 'EUR',
    connectionId: connection.id,
    startsOn: '2026-02-01',
    endsOn: '2026-02-28',
    timezone: 'UTC',
  }
  // Saves a fresh target for each measure and keeps just the reasons for exclusion that are not
  // zero, so the expectations stay short.
  const reach = async (measure: string, others: object = {}) => {
    const { id: target_id } = await ask('ada', 'saveSalesTarget', { ...target, measure, ...others })
    const { actual, excluded } = await ask('ada', 'readSalesTarget', { target_id })
    return [actual, Object.fromEntries(Object.entries(excluded).filter(([, count]) => count))]
  }
  // Ada has won another deal of the open invoice.
  expect(await reach('INVOICED_VALUE')).toEqual(['40', { ambiguousCredit: 1 }])
  // The open invoice is left out, since Bea and Ada have each won a deal of it. The paid one alone
  // gives 40 as invoiced value and 50 as cash. It lacks what a margin is worked out from, so that
  // measure ends at 0 with a second exclusion.
  expect(await reach('CASH_VALUE')).toEqual(['50', { ambiguousCredit: 1 }])
  expect(await reach('GROSS_MARGIN')).toEqual(['0', { ambiguousCredit: 1, missingOriginalFacts: 1 }])
  // The currency is EUR on both sides, yet a different unit is enough to exclude the paid invoice.
  // Amounts in different units must not be added up.
  expect(await reach('INVOICED_VALUE', { amountUnit: 'TOMAN' })).toEqual([
    '0',
    { ambiguousCredit: 1, currencyMismatch: 1 },
  ])

  const rule = {
    label: 'Spring',
    credited_email: 'bea@example.com',
    currency: 'EUR',
    amountUnit: 'EUR',
    ratePercent: '2.5',
    basis: 'OBSERVED_COLLECTED',
    startsOn: day,
    endsOn: day,
    timezone: 'UTC',
    reviewed: true,
  }
  const { id: rule_id } = await ask('ada', 'saveCommissionRule', rule)
  // The digest is taken apart from the figures because it is handed back on saving, to show which
  // preview was agreed to.
  const { digest, ...report } = await ask('bea', 'previewCommission', { rule_id })
  // 2.5 percent of the 50 collected is 1.25.
  expect(report).toEqual({ basisTotal: '50', proposalTotal: '1.25', invoices: 1, excluded: { ambiguousCredit: 1 } })
  const proposal = { rule_id, digest, reviewed: true }
  // Bea may look at the commission that credits her, but may not save it herself.
  expect(await ask('bea', 'saveProposal', proposal)).toBe('403 FORBIDDEN')
  // The paid amount changes between preview and saving, so the old digest no longer fits and a new
  // preview is needed. 2.5 percent of 49 is 1.225, saved as 1.23. The 49 stays and counts again in
  // the Odoo test.
  await inside(c => c.update('CrmAccountingResource', paid.id, { paid: '49' }))
  expect(await ask('ada', 'saveProposal', proposal)).toBe('409 CRM_COMMISSION_CHANGED')
  const { digest: next } = await ask('ada', 'previewCommission', { rule_id })
  await ask('ada', 'saveProposal', { ...proposal, digest: next })
  expect(await call('bea', 'GET /entities/CrmCommissionProposal')).toMatchObject([
    { report: { proposalTotal: '1.23' } },
  ])
})

test('a commission comes to the same, whoever of those looks who may know it', async () => {
  const hidden = await add('Hidden order', 'ada')
  const [now] = await call('ada', 'GET /entities/CrmAccountingConnection')
  // An empty access list takes the READ of Bea's team away again.
  await ask('ada', 'saveAccess', { connection_id: connection.id, revision: now.record_revision, access: [] })
  const facts = { accountExternalId: 'C-1', currency: 'IQD', total: '702', paid: '702' }
  // Read once more because saving the access has changed the connection.
  const [latest] = await call('ada', 'GET /entities/CrmAccountingConnection')
  await importRows(asAda, latest, [sampleRow({ externalId: 'I-7', number: '2026-007', ...facts, issuedOn: today })])
  const invoice = (await resources()).find(({ number }: { number: string }) => number === '2026-007')
  await link(hidden, invoice.id)
  const day = new Date().toISOString().slice(0, 10)
  // Odoo says no more than the currency.
  const unit = { currency: 'IQD', amountUnit: 'IQD' }
  expect((await ask('ada', 'readInvoiceChoices')).units).toContainEqual(unit)
  const days = { startsOn: day, endsOn: day, timezone: 'UTC' }
  const rule = { label: 'Ada', credited_email: 'ada@example.com', ratePercent: '2.5', basis: 'OBSERVED_COLLECTED' }
  const { id: rule_id } = await ask('ada', 'saveCommissionRule', { ...rule, ...unit, ...days, reviewed: true })
  // Bea may now see revenue, though neither the deal nor the invoice is open to her. The preview
  // must still give her the same totals and digest as Ada, not a smaller sum made of what she can
  // read.
  await inside(c => c.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access', 'crm.revenue'] }))
  expect(await list('bea', { text: '2026-007' })).toEqual([])
  const seen = await ask('ada', 'previewCommission', { rule_id })
  // 2.5 percent of 702 is 17.55, written with three decimals for dinars where the euro had two.
  expect(seen).toMatchObject({ basisTotal: '702', proposalTotal: '17.550' })
  expect(await ask('bea', 'previewCommission', { rule_id })).toEqual(seen)
  // Hides amounts from the role, or gives them back when called with true. A hidden amount refuses
  // the whole preview, since the totals would give it away.
  const role = (amount: boolean) =>
    inside(c =>
      c.update('Role', 'workspace-user', { field_permissions: amount ? {} : { 'crm.fields.amount.read': false } }),
    )
  await role(false)
  expect(await ask('bea', 'previewCommission', { rule_id })).toBe('403 FIELD_HIDDEN')
  // Put back so that the role is as before for the tests that follow.
  await role(true)
})

test('rials are one sum, however accounting systems call them', async () => {
  const invoice = { accountExternalId: 'C-1', currency: 'IRR', total: '500', outstanding: '500' }
  // Four invoices of 500: three whose unit is RIAL, IRR or not given, and one in TOMAN. The first
  // three must make one sum of 1500, while the last stays apart.
  const rows = ['RIAL', 'IRR', 'TOMAN', undefined].map((amountUnit, at) =>
    sampleRow({ ...invoice, amountUnit, externalId: `R-${at}`, number: `R-${at}` }),
  )
  const [now] = await call('ada', 'GET /entities/CrmAccountingConnection')
  await importRows(asAda, now, rows)
  const people = { owner_email: 'bea@example.com', customer_id, status: 'ACCEPTED' as const }
  const offer = await inside(c => c.create('CrmRecord', { ...people, kind: 'QUOTE', title: 'Offer' }))
  // The quote is linked before the deal, so the deal cannot be chosen merely for coming first.
  for (const { id, currency } of await resources())
    if (currency === 'IRR') for (const record_id of [offer.id, spring]) await link(record_id, id)
  // Whoever asks for the money goes to the deal.
  expect(await list('ada', { text: 'R-0' })).toMatchObject([{ recordKind: 'DEAL', recordTitle: 'Spring order' }])
  const sums = [
    ['IRR', '1500', 3],
    ['TOMAN', '500', 1],
  ]
  const totals = (await ask('ada', 'sumCollections')).filter(({ currency }: Balance) => currency === 'IRR')
  expect(
    totals.map(({ amountUnit, outstanding, invoices }: CollectionTotal) => [amountUnit, outstanding, invoices]),
  ).toEqual(sums)
  const balances: Balance[] = await ask('ada', 'getBalances', { customer_id, today: '2026-03-02' })
  expect(balances.flatMap(({ currency, owed, invoices }) => (currency === 'IRR' ? [[owed, invoices]] : []))).toEqual(
    expect.arrayContaining(sums.map(([, owed, invoices]) => [owed, invoices])),
  )

  // What came online stands beside what accounting says to be owed, until accounting knows it.
  const ids = new Map((await resources()).map(({ id, number }: { id: string; number: string }) => [number, id]))
  const at = '2026-03-01T09:00:00.000Z'
  // Online orders are in rials, and ten rials make a toman. The 5000 for R-2 therefore covers its
  // 500 tomans, which is how it shows in `paidOnline` below.
  for (const [number, amount] of [
    ['R-1', '500'],
    ['R-2', '5000'],
  ] as const) {
    const order = { state: 'PAID' as const, state_at: at, ends_at: at, amount, label: number, booked_before: '0' }
    await inside(c => c.create('PaymentOrder', { ...order, resourceId: ids.get(number) as string }))
  }
  // Counts in three different reports the sums that have money paid online. Two are expected in
  // each: one for rials, one for tomans.
  const readOnline = async () => {
    const [totals, owed, { items }] = await Promise.all([
      ask('ada', 'sumCollections'),
      ask('ada', 'getBalances', { customer_id, today: '2026-03-02' }),
      ask('ada', 'planCredit', { today }),
    ])
    return [totals, owed, items].map(
      (figures: CollectionTotal[]) => figures.filter(({ paidOnline }) => paidOnline).length,
    )
  }
  expect(await readOnline()).toEqual([2, 2, 2])
  expect(await ask('ada', 'sumCollections')).toContainEqual(
    expect.objectContaining({ amountUnit: 'TOMAN', outstanding: '500', paidOnline: '500' }),
  )

  // Who has paid online as much as they had promised is not late, also once accounting knows it.
  const promised = { observation: 1, promisedOn: '2026-03-13', note: 'By phone', state: 'OPEN', reviewed: true }
  // Stage 0 is open, so this deal of Ada's is not a won one.
  const own = await add('Autumn order', 'ada', 0)
  for (const [number, amount] of [
    ['R-0', '500'],
    ['R-1', '500'],
    ['R-2', '499'],
    ['R-2', '501'],
  ] as const) {
    // The promise known so far goes along as `before`. The second round for R-2 needs it, as its
    // 501 replaces the 499.
    const [known] = await list('ada', { text: number })
    const resourceId = ids.get(number) as string
    await link(own, resourceId)
    const about = { recordId: own, resourceId, before: known.promise?.id }
    expect(await ask('ada', 'savePromise', { ...promised, ...about, amount })).toHaveProperty('promise_id')
  }
  const readLate = async () => {
    const late = await ask('ada', 'listLatePromises', { today: '2026-03-14' })
    return late.flatMap(({ number }: { number: string }) => (number.startsWith('R-') ? number : [])).toSorted()
  }
  // Nothing was paid for R-0. R-1 got the 500 that was promised, so it is not late. R-2 got 500
  // against a promise of 501 and is one short.
  expect(await readLate()).toEqual(['R-0', 'R-2'])
  const [{ overduePromise }] = await list('ada', { text: 'R-1', today: '2026-03-14' })
  expect(overduePromise).toBe(false)
  // Accounting now has the 500 of R-2 in its books, up from the 0 noted in the order, so that sum
  // no longer stands apart as paid online. The 0.5 keeps the invoice owed.
  await inside(c => c.update('CrmAccountingResource', ids.get('R-2') as string, { paid: '500', outstanding: '0.5' }))
  expect(await readOnline()).toEqual([1, 1, 1])
  // R-2 is still late: the same 500 must not count both as online and as booked, or 1000 would
  // seem to cover the 501.
  expect(await readLate()).toEqual(['R-0', 'R-2'])
})

test('what a customer pays at Odoo counts for the target of its day, also a part of a transfer for two invoices, and no credit note', async () => {
  const company = { profileId: 'quay', name: 'Odoo', enabled: true, ...odooKey }
  const { id: connection_id } = await ask('ada', 'connectProvider', company)
  const { resource_id } = await ask('ada', 'takeAccount', { connection_id, externalId: '8' })
  const account = await bindAccount(asAda, customer_id, resource_id)
  const common = { company_id: [1, 'Blue Quay'], currency_id: [1, 'EUR'], write_date: '2099-01-01 00:00:00' }
  // In floating point this sum is 48.300000000000004. The net amounts at the end of the test must
  // still read '48.3'.
  const invoice = {
    ...common,
    move_type: 'out_invoice',
    commercial_partner_id: [8, 'Linden'],
    amount_untaxed: 16.1 + 16.1 + 16.1,
  }
  const payment = { ...common, partner_id: [8, 'Linden'], payment_type: 'inbound', state: 'paid' }
  const { 'account.move': moves, 'account.payment': payments } = odoo.tables
  for (const id of [101, 102, 103]) moves!.push({ ...invoice, id, amount_total: 50, amount_residual: 50 })
  const own = { date: '2026-04-10' }
  const shared = { date: '2026-04-12' }
  // Invoice 101 is paid in two parts on two days, and 102 in full on the second. Invoice 103 is
  // settled by a credit, which brings in no money.
  odoo.pay(101, 30, own)
  odoo.pay(101, 20, shared)
  odoo.pay(102, 50, shared)
  odoo.pay(103, 50, { isCredit: true })
  // Transfer 901 of 70 covers two invoices: 20 for 101 and 50 for 102. Counting it whole for each
  // would give too much.
  payments!.push(
    { ...payment, ...own, id: 900, amount: 30, reconciled_invoice_ids: [101] },
    { ...payment, ...shared, id: 901, amount: 70, reconciled_invoice_ids: [101, 102] },
  )
  const order = await add('Order at Odoo')
  // Books are read in the background, so this ends the wait for the next reading and then polls
  // until the three invoices are there.
  const readInvoices = async () => {
    await endWaits('readAllBooks')
    return vi.waitFor(async () => {
      const found = (await resources()).filter(({ number }: { number?: string }) => number?.startsWith('INV/'))
      expect(found).toHaveLength(3)
      return found as { id: string }[]
    })
  }
  for (const { id } of await readInvoices()) await link(order, id, account)
  const measured = { measure: 'CASH_VALUE', connectionId: connection_id, currency: 'EUR', amountUnit: 'EUR' }
  const april = { label: 'April', startsOn: '2026-04-01', endsOn: '2026-04-30', timezone: 'UTC', target: '1000' }
  const target = { ...measured, ...april, scope: 'REP', scopeId: 'bea@example.com' }
  const { id: target_id } = await ask('ada', 'saveSalesTarget', target)
  const { actual, excluded } = await ask('ada', 'readSalesTarget', { target_id })
  // 30 + 20 + 50 is 100, all within April. Invoice 103 adds nothing and is not reported as lacking
  // facts either.
  expect([actual, excluded.missingOriginalFacts]).toEqual(['100', 0])
  // A note that names no invoice is known by nothing else: the commission goes by the money too.
  const day = new Date().toISOString().slice(0, 10)
  const unit = { currency: 'EUR', amountUnit: 'EUR', ratePercent: '10', basis: 'OBSERVED_COLLECTED' }
  const period = { startsOn: day, endsOn: day, timezone: 'UTC', credited_email: 'bea@example.com' }
  const { id: rule_id } = await ask('ada', 'saveCommissionRule', { label: 'Bea', ...unit, ...period, reviewed: true })
  // 100 from Odoo and the 49 of the earlier paid invoice make 149. Invoice 103 is among the 4 but
  // adds no money.
  expect(await ask('ada', 'previewCommission', { rule_id })).toMatchObject({ basisTotal: '149', invoices: 4 })
  const nets = (await resources()).filter(({ number }: { number?: string }) => number?.startsWith('INV/'))
  expect(nets.map(({ net }: { net: string }) => net)).toEqual(['48.3', '48.3', '48.3'])
})

test('an invoice that Odoo did not show for a while is owed again', async () => {
  const moves = odoo.tables['account.move']!
  const open = { name: 'INV/104', state: 'posted', payment_state: 'not_paid', amount_total: 50, amount_residual: 50 }
  const invoice = { ...moves.find(({ id }) => id === 101)!, ...open, id: 104 }
  // Starts one reading of the books, then waits up to ten seconds for invoice 104 to reach the
  // given state.
  const expectState = async (state: string, outstanding: string) => {
    await endWaits('readAllBooks')
    const read = async () => (await resources()).find(({ externalId }: { externalId: string }) => externalId === '104')
    await vi.waitFor(async () => expect(await read()).toMatchObject({ state, outstanding }), 10_000)
  }
  moves.push(invoice)
  await expectState('POSTED', '50')
  // Once Odoo no longer returns the invoice, it counts as cancelled and nothing is owed on it.
  moves.pop()
  await expectState('CANCELLED', '0')
  // The old change date matters: a reading that asked just for recent changes would miss the
  // invoice, and it would stay cancelled.
  moves.push({ ...invoice, write_date: '2020-01-01 00:00:00' }) // nobody has changed it
  await expectState('POSTED', '50')

  // It was made for the wrong customer: nobody here knows the other one.
  const owes = async () => {
    const owed: Balance[] = await ask('ada', 'getBalances', { customer_id, today })
    return owed.find(({ currency }) => currency === 'EUR')!.invoices
  }
  const before = await owes()
  // Partner 7 is bound to no customer yet, so the invoice has to leave this customer's balance
  // without turning up at another's.
  Object.assign(moves.at(-1)!, { commercial_partner_id: [7, 'Sara Kazemi'] })
  await endWaits('readAllBooks')
  await expect.poll(owes).toBe(before - 1)
  // Takes invoice 104 out again, so the next test starts without it.
  moves.pop()
})

test('a credit at Odoo is left only until it was set against an invoice', async () => {
  const { resource_id } = await ask('ada', 'takeAccount', {
    connection_id: (await call('ada', 'GET /entities/CrmAccountingConnection?mode=ODOO18'))[0].id,
    externalId: '7',
  })
  const { id: sara } = await ask('ada', 'saveCustomer', { kind: 'PERSON', name: 'Sara' })
  await bindAccount(asAda, sara, resource_id)
  // With the partner's own credit at 0, the 30 expected below comes from the note.
  odoo.tables['res.partner']!.find(({ id }) => id === 7)!.credit = 0
  const moves = odoo.tables['account.move']!
  const { id: _, ...invoice } = moves.find(({ id }) => id === 101)!
  const note = { ...invoice, id: 201, move_type: 'out_refund', name: 'RINV/201', commercial_partner_id: [7, 'Sara'] }
  moves.push({ ...note, state: 'posted', payment_state: 'not_paid', amount_total: 30, amount_residual: 30 })
  // Ends the wait on every try, so each poll brings about a new reading. The result is undefined
  // when no euro balance is left.
  const readCredit = async () => {
    await endWaits('readAllBooks')
    const owed: Balance[] = await ask('ada', 'getBalances', { customer_id: sara, today })
    return owed.find(({ currency }) => currency === 'EUR')?.credited
  }
  await vi.waitFor(async () => expect(await readCredit()).toBe('30'), 10_000)
  // Odoo did not show it for a while.
  const hidden = moves.pop()!
  await vi.waitFor(async () => expect(await readCredit()).toBeUndefined(), 10_000)
  moves.push({ ...hidden, write_date: '2020-01-01 00:00:00' })
  await vi.waitFor(async () => expect(await readCredit()).toBe('30'), 10_000)
  // That does not count as a change of the note.
  Object.assign(moves.at(-1)!, { payment_state: 'paid', amount_residual: 0, write_date: '2020-01-01 00:00:00' })
  // The note is used up at Odoo while its change date stays old. The credit must go all the same,
  // or the customer would seem to have 30 left.
  await vi.waitFor(async () => expect(await readCredit()).toBeUndefined(), 10_000)
})

test('what was promised and paid for an invoice says nothing of another one that has its id in a new year', async () => {
  // Asked for by name, as there are two connections by now.
  const [books] = await call('ada', 'GET /entities/CrmAccountingConnection?name=Books')
  const facts = { accountExternalId: 'C-1', currency: 'IRR', total: '800', outstanding: '800', number: 'N-0' }
  const row = sampleRow({ ...facts, externalId: 'R-0', asOf: '2026-03-21T09:00:00.000Z' })
  const [{ id: resourceId, promise }] = await list('ada', { text: 'R-0' })
  // Makes sure that the old invoice does have a promise; otherwise the null further down would
  // prove nothing.
  expect(promise).toMatchObject({ amount: '500' })
  const at = '2026-03-12T09:00:00.000Z'
  const paid = { state: 'PAID' as const, state_at: at, paid_at: at, ends_at: at, amount: '200', label: 'R-0' }
  await inside(c => c.create('PaymentOrder', { ...paid, resourceId, customer_id }))
  // Same external id, but source generation 2: this is another invoice, which must not inherit the
  // promise of 500 or the payment of 200.
  await importRows(asAda, books, [{ ...row, sourceGeneration: '2' }])
  expect(await list('ada', { text: 'N-0' })).toMatchObject([{ outstanding: '800', promise: null, payment: null }])
  const { rows } = await ask('ada', 'getCrmActivity', { customer_id, limit: 50 })
  // The payment is not lost. It stays in the customer's timeline under the old number.
  expect(rows).toContainEqual(expect.objectContaining({ kind: 'INVOICE_PAID', label: 'R-0' }))
})

test('nobody need open an accounting system that is put away', async () => {
  const [{ id: connection_id }] = await call('ada', 'GET /entities/CrmAccountingConnection?mode=ODOO18')
  // The host refuses from here on. The failed call must also leave an unread notice for Ada,
  // beyond the refusal itself.
  odoo.hooks.isClosed = true
  expect(await ask('ada', 'takeAccount', { connection_id, externalId: '7' })).toBe('409 SERVICE_REFUSED')
  const readNews = () => call('ada', 'GET /entities/InboxItem?type=ACCOUNTING_CLOSED')
  await expect.poll(readNews).toMatchObject([{ status: 'UNREAD' }])
  // A change of the connection takes two steps: the review gives a hash, and the change has to
  // hand it back.
  const turn = async (disconnected: boolean) => {
    const next = { connection_id, mode: 'ODOO18', disconnected }
    const { reviewHash } = await ask('ada', 'reviewConnection', next)
    expect(await ask('ada', 'connectionLifecycle', { ...next, reviewHash })).toMatchObject({ disconnected })
  }
  await turn(true)
  // Nobody needs to act on a system that is disconnected, so the notice counts as read without
  // anyone opening it.
  await expect.poll(readNews).toMatchObject([{ status: 'READ' }])

  // Whoever takes it up again without entering anything has all hear that it is still closed.
  await turn(false)
  await endWaits('readAllBooks')
  // Looks for one unread notice among possibly several, since the earlier one may still be there
  // as read.
  await expect.poll(readNews).toContainEqual(expect.objectContaining({ status: 'UNREAD' }))
})

test('what colleagues have noted of promises goes with an erased customer', async () => {
  await door.change({ account: 'ada', email: 'ada@example.com' }, async system => {
    const c = system.as(systemOf('workspace'))
    // Has to come last, as the other tests need this customer.
    await eraseProfiles([customer_id], c)
    const promises = await c.asSystem.list('CrmPaymentPromise')
    // Amount and note are joined, so any text left in a note would show up here. The six promises
    // themselves remain, replaced ones included: 40 and 25 for the first invoice, 500 each for R-0
    // and R-1, 499 and 501 for R-2.
    expect(promises.map(({ note, amount }) => `${amount}${note}`).toSorted()).toEqual([
      '25',
      '40',
      '499',
      '500',
      '500',
      '501',
    ])
  })
})
