import { beforeAll, expect, test } from 'vitest'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { priceChoices, type ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'
import type { PriceEntry } from '#common/crm/commercial/pricing/records.ts'
import admin from '#server/admin/feature.ts'
import type { Changing } from '#server/core/feature.ts'
import pricing from '#server/crm/commercial/pricing/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import products from '#server/crm/products/feature.ts'
import records from '#server/crm/records/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const { call, database, door, findStarted } = await openTestDoor([
  admin,
  customers,
  products,
  pricing,
  records,
  roles,
  workspaces,
])
const mail = (name: string) => `${name}@example.com`
const today = new Date().toISOString().slice(0, 10)

// Ada owns the workspace. Bea looks after Linden, and Cem uses the CRM too.
beforeAll(async () => {
  await seedPerson(database, 'cem')
  await door.change({ account: 'ada', email: mail('ada') }, async outside => {
    const c = outside.systemIn('workspace') as unknown as Changing
    const sells = { permissions: ['crm.access'] }
    await c.update('WorkspaceMembership', 'member-bea', sells)
    const cem = { role_id: 'workspace-user', status: 'active', user_id: 'cem', user_email: mail('cem') } as const
    await c.create('WorkspaceMembership', { ...cem, ...sells })
    const linden = { kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
    await c.create('CrmCustomer', { id: 'linden', ...linden, owner_email: mail('bea') })
    const offer = { kind: 'QUOTE', customer_id: 'linden', currency: 'EUR', owner_email: mail('cem') } as const
    for (const status of ['DRAFT', 'ISSUED'] as const) await c.create('CrmRecord', { ...offer, title: status, status })
    const sold = { archived: false, currency: 'EUR', unit: 'pass', saleEnabled: true, purchaseEnabled: false }
    for (const [id, unitPrice] of [
      ['pass', '320'],
      ['boat', '90'],
    ] as const)
      await c.create('CrmProduct', { id, name: id, code: id, unitPrice, ...sold })
  })
})

const run = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input, {
    'idempotency-key': `key-${crypto.randomUUID()}`,
  })
  return answer.data ?? answer
}
const entry = (typed: Partial<PriceEntry>): PriceEntry => ({
  productId: 'pass',
  unit: 'pass',
  minQuantity: '0',
  maxQuantity: null,
  unitPrice: '300',
  discountBps: 0,
  taxBps: 1000,
  ...typed,
})
const bands = [entry({ maxQuantity: '10' }), entry({ minQuantity: '10', unitPrice: '270' })]
const begin = { effectiveFrom: today, effectiveUntil: null }
const publish = (person: string, { id, record_revision }: RecordOf<'CrmPriceBook'>, input: object) =>
  run(person, 'publishBookVersion', { book_id: id, revision: record_revision, ...begin, entries: bands, ...input })

async function newBook(name: string) {
  const book = await run('ada', 'createBook', { name, currency: 'EUR' })
  return (await publish('ada', book, {})) as RecordOf<'CrmPriceBook'>
}
/** What ten passes can cost for Linden: the price, with "!" if it needs a reason. */
async function choices(person: string, more: object = {}, quantity = '10') {
  const asked = { customer_id: 'linden', currency: 'EUR', products: [{ id: 'pass' }], ...more }
  const answer = await run(person, 'pricingSources', asked)
  if (typeof answer === 'string') return answer
  const [prices] = answer as ProductPrices[]
  return priceChoices(prices!, quantity).map(
    ({ unitPrice, requiresOverride }) => `${unitPrice}${requiresOverride ? '!' : ''}`,
  )
}

test('the price book of a customer says what they pay, also to those who can not open it', async () => {
  const book = await newBook('Wholesale')
  expect(await choices('cem')).toEqual(['320'])
  expect(await choices('ada', { withAllBooks: true })).toEqual(['320', '270'])
  expect(await choices('cem', { withAllBooks: true })).toEqual(['320'])

  const assigned = { customer_id: 'linden', book_id: book.id }
  expect(await run('cem', 'saveAssignment', assigned)).toBe('403 FORBIDDEN')
  expect(await run('bea', 'saveAssignment', assigned)).toBe('404 NOT_FOUND')
  const { id: assignment_id } = await run('ada', 'saveAssignment', assigned)
  expect(await choices('cem')).toEqual(['270', '320!'])
  expect(await choices('cem', {}, '9.5')).toEqual(['300', '320!'])
  expect(await choices('cem', { currency: 'IRR' })).toEqual([])
  expect(await run('cem', 'assignments', { customer_id: 'linden' })).toMatchObject([
    { currency: 'EUR', book: { name: 'Wholesale' }, retired: false, canManage: false },
  ])
  expect(await run('ada', 'bookCustomers', {})).toMatchObject({ [book.id]: 1 })

  expect(await run('ada', 'reviewBookVersion', { book_id: book.id })).toEqual({ drafts: 1 })

  const other = await newBook('Partners')
  expect(await run('ada', 'saveAssignment', { customer_id: 'linden', book_id: other.id })).toMatch(
    /^409 CRM_PRICES_ASSIGNED/,
  )
  const { id: inRials } = await run('ada', 'createBook', { name: 'In rials', currency: 'IRR' })
  expect(await run('ada', 'saveAssignment', { customer_id: 'linden', assignment_id, book_id: inRials })).toBe(
    '409 CRM_PRICES_OTHER_CURRENCY',
  )
  const end = { customer_id: 'linden', assignment_id }
  await run('ada', 'assignmentLifecycle', { ...end, retired: true })
  expect(await choices('cem')).toEqual(['320'])
  await run('ada', 'saveAssignment', { customer_id: 'linden', book_id: other.id })
  expect(await run('ada', 'assignmentLifecycle', { ...end, retired: false })).toMatch(/^409 CRM_PRICES_ASSIGNED/)
})

test('of all versions the newest that holds today counts, until its product ends', async () => {
  let book = await newBook('Seasons')
  const price = async (quantity = '1') => {
    const all = await choices('ada', { products: [{ id: 'boat', book_id: book.id }], customer_id: undefined }, quantity)
    return all.slice(1)
  }
  const boat = (unitPrice: string) => ({ entries: [entry({ productId: 'boat', unitPrice })] })
  book = await publish('ada', book, boat('80'))
  book = await publish('ada', book, { ...boat('70'), effectiveFrom: addDays(today, 40) })
  expect(await price()).toEqual(['80'])
  book = await publish('ada', book, { ...boat('60'), effectiveUntil: today })
  expect(await price()).toEqual(['60'])
  expect(book.periods.map(({ version }) => version)).toEqual([2, 3, 4])
  expect(await publish('ada', book, { ...boat('60.00'), effectiveUntil: today })).toMatch(/^409 CRM_SAME_PRICES/)

  const sellBy = (unit: string) => run('ada', 'saveProduct', { product_id: 'boat', name: 'boat', unit })
  await sellBy('Pass')
  expect(await price()).toEqual(['60']) // the same unit in another spelling
  expect(await run('ada', 'bookEntries', { book_id: book.id, version: 4 })).toMatchObject([{ hasEnded: false }])
  book = await publish('ada', book, { ...boat('65'), effectiveUntil: today })
  expect(await price()).toEqual(['65'])
  await sellBy('trip')
  expect(await price()).toEqual([])
  expect(await run('ada', 'bookEntries', { book_id: book.id, version: 5 })).toMatchObject([{ hasEnded: true }])
  expect(await publish('ada', book, boat('50'))).toMatch(/^409 CRM_PRICE_ENDED/)
})

test('only those who edit a price book publish, and what can not be a price list is refused whole', async () => {
  const book = await newBook('Partners of Linden')
  const { id: book_id } = book
  expect(await publish('cem', book, {})).toBe('404 NOT_FOUND')
  await run('ada', 'bookAccess', { book_id, reader_emails: [mail('cem')], editor_emails: [mail('bea')] })
  expect(await findStarted('notify')).toMatchObject([
    { type: 'CRM_RECORD_SHARED', to: expect.toSatisfy((to: string[]) => to.toSorted().join() === 'bea,cem') },
  ])
  const now = await call('cem', `GET /entities/CrmPriceBook/${book_id}`)
  expect(await run('cem', 'bookEntries', { book_id, version: 1 })).toHaveLength(2)
  const dearer = { entries: [entry({ unitPrice: '400' })] }
  const many = Array.from({ length: 5001 }, (_, at) => entry({ minQuantity: String(at), maxQuantity: String(at + 1) }))
  expect({
    'a reader': await publish('cem', now, dearer),
    'a reader who hands it on': await run('cem', 'bookOwner', { book_id, owner_email: mail('cem') }),
    'an editor who hands it on': await run('bea', 'bookOwner', { book_id, owner_email: mail('bea') }),
    'an editor who gives it to a team': await run('bea', 'saveBook', { book_id, name: 'Ours', team_id: 'team' }),
    'somebody who does not configure the CRM': await run('bea', 'createBook', { name: 'Mine', currency: 'EUR' }),
    'what was overtaken': await publish('bea', book, dearer),
    'two prices for one quantity': await publish('bea', now, { entries: [entry({}), entry({ minQuantity: '5' })] }),
    'a band without a quantity': await publish('bea', now, { entries: [entry({ maxQuantity: '0' })] }),
    'more off than it costs': await publish('bea', now, { entries: [entry({ discountBps: 10_001 })] }),
    'an end before the beginning': await publish('bea', now, { effectiveUntil: addDays(today, -1) }),
    'one price too many': await publish('bea', now, { entries: many }),
    'bands without end': await publish('bea', now, { entries: many.slice(0, 51) }),
  }).toEqual({
    'a reader': '403 FORBIDDEN',
    'a reader who hands it on': '403 FORBIDDEN',
    'an editor who hands it on': '403 FORBIDDEN',
    'an editor who gives it to a team': '403 FORBIDDEN',
    'somebody who does not configure the CRM': '403 FORBIDDEN',
    'what was overtaken': '409 STALE',
    'two prices for one quantity': expect.stringMatching(/^400 CRM_PRICE_BANDS_OVERLAP/),
    'a band without a quantity': expect.stringMatching(/^400 CRM_PRICE_BAND_EMPTY/),
    'more off than it costs': expect.stringMatching(/^400/),
    'an end before the beginning': expect.stringMatching(/^400 CRM_PRICE_PERIOD/),
    'one price too many': '400 WRONG_INPUT',
    'bands without end': expect.stringMatching(/^400 CRM_PRICE_BANDS_FULL/),
  })
  expect(await publish('bea', now, dearer)).toMatchObject({ version: 2 })
})
