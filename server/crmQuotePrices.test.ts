import { beforeAll, expect, test } from 'vitest'
import type { PresentedAttribute, PricingSelection } from '#common/crm/commercial/records.ts'
import admin from '#server/admin/feature.ts'
import type { Changing } from '#server/core/feature.ts'
import invoices from '#server/crm/accounting/invoices/feature.ts'
import approval from '#server/crm/commercial/approval/feature.ts'
import commercial from '#server/crm/commercial/feature.ts'
import pricing from '#server/crm/commercial/pricing/feature.ts'
import { storeEntries } from '#server/crm/commercial/pricing/priceEntries.ts'
import customers from '#server/crm/customers/feature.ts'
import products from '#server/crm/products/feature.ts'
import properties from '#server/crm/properties/feature.ts'
import records from '#server/crm/records/feature.ts'
import office from '#server/office/organization/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([
  customers,
  records,
  commercial,
  invoices,
  pricing,
  products,
  workspaces,
  roles,
  admin,
  approval,
  office,
  properties,
])
const inside = <Answer>(act: (c: Changing) => Promise<Answer>) =>
  door.change({ account: 'ada', email: 'ada@example.com' }, outside =>
    act(outside.systemIn('workspace') as unknown as Changing),
  )

/** A pass is 300. Linden has it for 270 from 10 on, with 9 % tax, and only Ada opens the book "Friends". */
beforeAll(async () => {
  await inside(async c => {
    await c.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
    const owner_email = 'ada@example.com'
    await c.create('CrmCustomer', {
      id: 'linden',
      kind: 'COMPANY',
      name: 'Linden',
      contact_points: [],
      contact_keys: [],
      owner_email: 'bea@example.com',
    })
    const product = { archived: false, code: '', unit: 'item', saleEnabled: true, purchaseEnabled: false }
    await c.create('CrmProduct', {
      ...product,
      id: 'pass',
      name: 'Pass',
      unitPrice: '300',
      currency: 'EUR',
      quantityDecimals: 0,
    })
    for (const [id, minQuantity, unitPrice] of [
      ['wholesale', '10', '270'],
      ['friends', '0', '200'],
    ] as const) {
      const periods = [{ version: 1, effectiveFrom: '2020-01-01', effectiveUntil: null }]
      const book = { name: id, key: id, archived: false, version: 1, drafted_at: null, currency: 'EUR', periods }
      await c.create('CrmPriceBook', { id, ...book, owner_email })
      const band = { minQuantity, maxQuantity: null, unitPrice, discountBps: 0, taxBps: 900, unit: 'item' }
      await storeEntries(id, 1, [{ productId: 'pass', ...band }], c)
    }
    await c.create('CrmPriceAssignment', {
      customer_id: 'linden',
      currency: 'EUR',
      book_id: 'wholesale',
      retired: false,
    })
  })
})

const ask = (name: string, input: object) =>
  call('ada', `POST /functions/${name}`, input, { 'idempotency-key': `key-${crypto.randomUUID()}` })
const run = async (person: string, input: object) =>
  call(person, 'POST /functions/saveQuoteVersion', input, { 'idempotency-key': `key-${crypto.randomUUID()}` })
const offer = (selection: Partial<PricingSelection>, line: object, currency = 'EUR') => ({
  document: {
    currency,
    terms: '',
    validUntil: null,
    lines: [{ name: 'Pass', unit: 'item', quantity: '10', unitPrice: '270', discountBps: 0, taxBps: 900, ...line }],
  },
  pricingSelections: [{ sourceKind: 'PRICE_BOOK', productId: 'pass', bookId: 'wholesale', ...selection }],
})
const begin = (person: string, ...offered: Parameters<typeof offer>) =>
  run(person, { title: 'Passes', customer_id: 'linden', ...offer(...offered) })

const catalogue = { sourceKind: 'DEFAULT_PRODUCT', bookId: undefined } as const
const typed = { sourceKind: 'MANUAL', bookId: undefined } as const
test.for<[string, Partial<PricingSelection>, object, code?: string]>([
  ['the price that the customer has', {}, {}],
  ['with a discount of ones own', {}, { discountBps: 500 }],
  ['that of another quantity', {}, { quantity: '9' }, '409 CRM_QUOTE_PRICE_CHANGED'],
  ['one that it has never been', {}, { unitPrice: '260' }, '409 CRM_QUOTE_PRICE_CHANGED'],
  ['another tax', {}, { taxBps: 0 }, '400 CRM_QUOTE_REASON_MISSING'],
  ['a tax from another amount', {}, { taxBase: 'GROSS' }, '400 CRM_QUOTE_REASON_MISSING'],
  ['that with a reason', { overrideReason: 'Abroad' }, { taxBps: 0 }],
  ['the catalogue, where it alone has a price', catalogue, { quantity: '9', unitPrice: '300', taxBps: 500 }],
  ['the catalogue beside a price of ones own', catalogue, { unitPrice: '300' }, '400 CRM_QUOTE_REASON_MISSING'],
  ['a typed price', typed, { unitPrice: '250' }, '400 CRM_QUOTE_REASON_MISSING'],
  ['that with a reason', { ...typed, overrideReason: 'An old friend' }, { unitPrice: '250' }],
  ['something that is no product', { ...typed, productId: undefined }, { unitPrice: '250' }],
  ['a product that is not there', { productId: 'boat' }, {}, '409 CRM_QUOTE_PRODUCT_GONE'],
  ['half a pass', {}, { quantity: '10.5' }, '400 CRM_QUOTE_QUANTITY'],
  [
    'a book that is closed to Bea',
    { bookId: 'friends', overrideReason: 'Friends' },
    { unitPrice: '200' },
    '409 CRM_QUOTE_PRICE_CHANGED',
  ],
])('Bea offers %s', async ([, selection, line, code]) => {
  const answer = await begin('bea', selection, line)
  expect(typeof answer === 'string' ? answer : undefined).toBe(code)
})

test('what the customer would have paid stays beside the reason, and a colleague goes on with a book that is closed to them', async () => {
  const friends = [{ bookId: 'friends', overrideReason: 'Friends' }, { unitPrice: '200' }] as const
  const { data: first } = await begin('ada', ...friends)
  const { record_id } = first
  expect(first.pricingSelections).toMatchObject([
    { insteadOf: '270', overrideReason: 'Friends', listed: { taxBps: 900 }, isUsual: false },
  ])
  await inside(c => c.update('CrmRecord', record_id, { editor_emails: ['bea@example.com'] }))
  const { data: second } = await run('bea', { record_id, version: 1, ...offer(...friends) })
  expect(second.version).toBe(2)
})

test('a discount that a price book gives no longer is named before the quotation is issued, unless somebody has typed it', async () => {
  const sale = (discountBps: number) => {
    const band = { productId: 'pass', minQuantity: '0', maxQuantity: null, unitPrice: '270', unit: 'item', taxBps: 900 }
    return { ...band, discountBps }
  }
  await inside(async c => {
    const { id: _id, ...book } = await c.get('CrmPriceBook', 'wholesale')
    await c.create('CrmPriceBook', { ...book, id: 'sale', name: 'Sale', key: 'sale' })
    await storeEntries('sale', 1, [sale(2000)], c)
  })
  const offered = [2000, 1500].map(discountBps =>
    begin('ada', { bookId: 'sale', overrideReason: 'Late' }, { discountBps }),
  )
  const ids = (await Promise.all(offered)).map(({ data }) => data.record_id)
  await inside(async c => {
    const [period] = (await c.get('CrmPriceBook', 'sale')).periods
    await storeEntries('sale', 2, [sale(0)], c)
    await c.update('CrmPriceBook', 'sale', { version: 2, periods: [{ ...period!, version: 2 }] })
  })
  const changed = await Promise.all(ids.map(record_id => call('ada', 'POST /functions/readiness', { record_id })))
  expect(changed.map(({ data }) => data.changedItems)).toEqual([['Pass'], []])
})

test('a draft keeps its prices when somebody corrects how the unit of a product is written', async () => {
  const { data: first } = await begin('bea', {}, {})
  await ask('saveProduct', { product_id: 'pass', name: 'Pass', unit: 'Item' })
  const { data: now } = await call('bea', 'POST /functions/readiness', { record_id: first.record_id })
  expect(now.changedItems).toEqual([])
  const { data: next } = await run('bea', { record_id: first.record_id, version: 1, ...offer({}, {}) })
  expect(next.version).toBe(2)
})

test('a price that has risen overnight is not offered any more', async () => {
  const lone = { quantity: '1', unitPrice: '300' }
  const { data: first } = await begin('bea', catalogue, lone)
  await inside(c => c.update('CrmProduct', 'pass', { unitPrice: '310' }))
  const next = { record_id: first.record_id, version: 1 }
  expect(await run('bea', { ...next, ...offer(catalogue, lone) })).toBe('409 CRM_QUOTE_PRICE_CHANGED')
  const { data: now } = await call('bea', 'POST /functions/readiness', { record_id: first.record_id })
  expect(now).toMatchObject({ reasonCode: 'REVIEW_CHANGED', changedItems: ['Pass'], canIssue: false })
})

test('customers read toman, the seller, what each item is, and which accepted quotation this one changes', async () => {
  const colour = { name: 'Colour', labelFa: 'رنگ', target: 'RECORD', type: 'text', visibility: 'SHARED' }
  const { data: property } = await ask('configureProperty', { ...colour, commercialOutput: true, publish: true })
  const item = { taxBps: 0, unitPrice: '1005', quantity: '1', itemKind: 'SERVICE' }
  const plain = offer({ ...typed, productId: undefined }, item, 'IRR')
  const profile = { kind: 'PERSON' as const, name: 'L. Inden', contact_points: [], contact_keys: [] }
  await inside(c =>
    c.create('CrmCustomer', { ...profile, id: 'inden', canonical_id: 'linden', owner_email: 'ada@example.com' }),
  )
  const { data: first } = await run('bea', { title: 'Old boats', customer_id: 'inden', ...plain })
  const next = (more: object, line: object = {}) => {
    const document = { ...plain.document, lines: [{ ...plain.document.lines[0], ...line }], ...more }
    return run('bea', { title: 'Boats', customer_id: 'linden', document })
  }
  const amendsQuoteId = first.record_id
  expect(await next({ amendsQuoteId })).toBe('409 CRM_QUOTE_NOT_AMENDABLE')
  await inside(c => c.update('CrmRecord', amendsQuoteId, { status: 'ACCEPTED' }))
  const recurrence = { frequency: 'MONTHLY', startDate: '2027-01-01', cycles: 12 }
  const said = { displayUnit: 'TOMAN', seller_email: 'ada@example.com', amendsQuoteId, recurrence }
  const attributes = { [`own_${property.key}`]: 'Blue' }
  const { data: second } = await next(said, { attributes })
  expect(second.snapshot).toMatchObject({
    total: '1005',
    recurrence,
    amends: { name: 'Old boats', version: 1 },
    presentation: {
      money: { currency: 'TOMAN', total: '100.5', lines: [{ unitPrice: '100.5' }] },
      seller: 'Ada',
      lineKinds: [{ kind: 'SERVICE' }],
      attributes: [{ label: 'Colour', labelFa: 'رنگ', value: 'Blue' }],
    },
  })
  expect([
    await next({ seller_email: 'una@example.com' }),
    await next({ recurrence: { ...recurrence, cycles: 37 } }),
    await next({}, { attributes: { own_size: 'Large' } }),
    await next({}, { attributes: { [`own_${property.key}`]: { deep: [] } } }),
  ]).toEqual(['400 CRM_QUOTE_SELLER', '400 WRONG_INPUT', '409 CRM_QUOTE_FIELD_GONE', '400 CRM_VALUE_UNFIT'])
})

test('what an item says in a field that is retired since stays in later versions and amendments until it is removed', async () => {
  const define = async (name: string, more: object) => {
    const shared = { name, target: 'RECORD', visibility: 'SHARED', commercialOutput: true, publish: true }
    const { data } = await ask('configureProperty', { ...shared, type: 'text', ...more })
    return { ...data, field: `own_${data.key}` }
  }
  const [lining, edge] = [await define('Lining', {}), await define('Edge', { type: 'dropdown', options: ['Round'] })]
  const plain = offer({ ...typed, productId: undefined }, { taxBps: 0, unitPrice: '5', quantity: '1' })
  const save = (whose: object, [line]: object[], attributes: object, more: object = {}) => {
    const document = { ...plain.document, ...more, lines: [{ ...plain.document.lines[0], ...line, attributes }] }
    return run('bea', { title: 'Sails', ...whose, document })
  }
  const said = { [lining.field]: 'Silk', [edge.field]: 'Round' }
  const { data: first } = await save({ customer_id: 'linden' }, [{}], said)
  const { record_id, snapshot } = first
  const lines = [{ id: snapshot.lines[0].id }]
  await inside(c => c.update('CrmProperty', lining.id, { archived: true }))
  await inside(c => c.update('CrmProperty', edge.id, { current: { ...edge.current, options: ['Square'] } }))

  const { data: second } = await save({ record_id, version: 1 }, lines, said)
  const shown = ({ snapshot }: typeof second) =>
    (snapshot.presentation?.attributes ?? []).map(({ label, value }: PresentedAttribute) => `${label}: ${value}`)
  expect(shown(second).toSorted()).toEqual(['Edge: Round', 'Lining: Silk'])
  await inside(c => c.update('CrmRecord', record_id, { status: 'ACCEPTED' }))
  const { data: amendment } = await save({ customer_id: 'linden' }, lines, said, { amendsQuoteId: record_id })
  expect(shown(amendment)).toHaveLength(2)
  const next = { record_id: amendment.record_id, version: 1 }
  expect(await save(next, lines, { [lining.field]: 'Wool' })).toBe('409 CRM_QUOTE_FIELD_GONE')
  expect(shown((await save(next, lines, {})).data)).toEqual([])
})

test('a bundle holds products that are sold, each once, in one currency', async () => {
  const { data: boat } = await ask('saveProduct', { name: 'Boat', unitPrice: '9', currency: 'USD' })
  const bundle = (...components: [productId: string, quantity: string][]) =>
    ask('saveBundle', {
      name: 'Start',
      components: components.map(([productId, quantity]) => ({ productId, quantity })),
    })
  expect([
    await bundle(['pass', '1'], ['pass', '2']),
    await bundle(['pass', '1'], [boat.id, '1']),
    await bundle(['pass', '0.5']),
    await bundle(['gone', '1']),
  ]).toEqual([
    '400 CRM_BUNDLED_TWICE',
    '400 CRM_BUNDLE_CURRENCIES',
    '400 CRM_QUOTE_QUANTITY',
    '409 CRM_QUOTE_PRODUCT_GONE',
  ])
  const { data: saved } = await bundle(['pass', '2'])
  await inside(c => c.update('CrmProduct', 'pass', { archived: true }))
  const { data: archived } = await ask('saveBundle', { id: saved.id, name: 'Start', archived: true })
  expect(archived.archived).toBe(true)
})
