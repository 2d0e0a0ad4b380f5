/*
 * Checks that several ways of reading the same CRM data agree: analytics queries, a source chart,
 * one person's own figures, the summary and the count behind a list. The first test saves five
 * deals and three quotes through the app's functions, asks for known figures, then archives two
 * deals and asks again. The second accepts quotes and an amendment to one of them. Both tests
 * share one door and its data, so the first, which counts everything there is, has to run before
 * the second adds its quotes.
 */
import { expect, test } from 'vitest'
import { readAddress } from '#common/crm/records/list/recordFilters.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

/**
 * Vite resolves these patterns when it transforms the module, so they must stay literals. With
 * eager and the default import, the values are the features themselves rather than functions that
 * load them.
 */
const features = import.meta.glob<Feature>(
  [
    '/server/{crm,dashboards}/*/feature.ts',
    '/server/crm/{accounting,commercial,messaging,records,sales}/*/feature.ts',
    '/server/{admin,inbox,notifications,roles,workspaces}/feature.ts',
    '/server/office/organization/feature.ts',
  ],
  {
    import: 'default',
    eager: true,
  },
)
const { call } = await openTestDoor(Object.values(features))
let keys = 0
/**
 * A refused call answers with a plain string such as '400 WRONG_INPUT'. That has no data property,
 * so the string itself comes back and a test can compare it directly. The counter gives every call
 * a key of its own.
 */
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return answer.data ?? answer
}

test('widgets, charts, "My Work" and the overview add up the same deals, exactly and by currency', async () => {
  const stages = [
    { key: 'new', name: 'New', category: 'OPEN', probability: 10 },
    { key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 },
    { key: 'won', name: 'Won', category: 'WON', probability: 100 },
  ]
  const { stages: saved } = await ask('ada', 'configurePipeline', { name: 'Sales', stages })
  const [first, offer, won] = saved.map(({ id }: { id: string }) => id)
  const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name: 'Linden', contact_points: [] })
  const deals: string[] = []
  // Won and dollar deals stand beside the open euro ones, so a figure that forgets its status or
  // currency filter comes out wrong.
  for (const [stage_id, amount, currency] of [
    [first, '0.1', 'EUR'],
    [offer, '0.2', 'EUR'],
    [offer, '100', 'EUR'],
    [offer, '5', 'USD'],
    [won, '7', 'EUR'],
  ]) {
    const deal = { kind: 'DEAL', title: 'Order', customer_id, stage_id, amount, currency, expected_close: '2026-01-31' }
    deals.push((await ask('ada', 'saveRecord', deal)).id)
  }

  // The query is spread last, so a caller can replace the entity and the metric as well as add
  // filters.
  const count = (query: object, person = 'ada') =>
    ask(person, 'runAnalytics', {
      query_json: { entity: 'DEAL', metric: { type: 'COUNT' }, ...query },
      timeZone: 'UTC',
    })
  // Leaves the deals of 0.1, 0.2 and 100: the 5 is in dollars and the 7 is won.
  const amount = (type: string) => count({ metric: { type }, currency: 'EUR', status: 'OPEN' })
  expect(await count({ groupBy: [{ field: 'stage_id' }] })).toMatchObject({
    value: 5,
    categories: ['New', 'Offer', 'Won'],
    series: [1, 3, 1],
  })
  // Compared as a string, so a rounding error of binary fractions would show.
  expect((await amount('SUM')).value).toBe('100.3')
  expect(Number((await amount('AVG')).value)).toBe(33.4333)
  // Each amount counts by the probability of its stage: 0.1 × 10% + 0.2 × 50% + 100 × 50% = 0.01 +
  // 0.1 + 50.
  expect(await amount('WEIGHTED_SUM')).toMatchObject({ value: '50.11', amountBasis: 'WEIGHTED_DEAL_AMOUNT' })
  expect([(await amount('MIN')).value, (await amount('MAX')).value]).toEqual(['0.1', '100'])
  expect(await count({ metric: { type: 'SUM' } })).toBe('400 WRONG_INPUT') // of which currency?
  expect(await count({ groupBy: [{ field: 'priority' }] })).toBe('400 WRONG_INPUT')
  expect(await count({}, 'bea')).toBe('403 FORBIDDEN')

  const line = { name: 'Pass', unit: 'item', quantity: '1', discountBps: 0, taxBps: 0 }
  for (const [unitPrice, currency] of [
    ['10.50', 'EUR'],
    ['3', 'EUR'],
    ['8', 'USD'],
  ]) {
    // One item without discount or tax makes the total of a quote equal its unit price, so the
    // euro quotes come to 10.50 + 3 = 13.5.
    const document = { currency, terms: '', validUntil: null, lines: [{ ...line, unitPrice }] }
    await ask('ada', 'saveQuoteVersion', { title: 'Passes', customer_id, document })
  }
  const quotes = { entity: 'QUOTE', currency: 'EUR' }
  expect(Number((await count({ ...quotes, metric: { type: 'SUM' } })).value)).toBe(13.5)
  expect(Number((await count({ ...quotes, metric: { type: 'MIN' } })).value)).toBe(3)
  // Quotes take SUM and MIN, but weighting them is refused.
  expect(await count({ ...quotes, metric: { type: 'WEIGHTED_SUM' } })).toBe('400 WRONG_INPUT')
  expect(await count({ entity: 'QUOTE', groupBy: [{ field: 'currency' }] })).toMatchObject({
    categories: ['EUR', 'USD'],
    series: [2, 1],
  })

  const chart = { source: 'crm', measure: 'deals', group: 'currency', timeZone: 'UTC' }
  expect(await ask('ada', 'getSourceChart', chart)).toEqual([
    { key: 'EUR', count: 4 },
    { key: 'USD', count: 1 },
  ])
  // The day after the expected close, the four open deals are overdue. The won one is in neither
  // number.
  const mine = await ask('ada', 'getMyCrmFigures', { today: '2026-02-01' })
  expect(mine).toMatchObject({ deals: 4, overdue: 4, tickets: 0 })
  expect(mine.stages).toContainEqual({ stage_id: offer, currency: 'EUR', count: 2, amount: '100.2' })

  const overview = await ask('ada', 'summarizeCrm', {})
  const listPipeline = async () =>
    (await ask('ada', 'summarizeCrm', {})).pipeline.map((each: Record<string, string>) => [
      each.name,
      each.currency,
      each.count,
      each.amount,
    ])
  expect(overview.counts).toEqual({ LEAD: 0, DEAL: 5, TICKET: 0, QUOTE: 3 })
  expect(await listPipeline()).toEqual([
    ['New', 'EUR', 1, '0.1'],
    ['Offer', 'EUR', 2, '100.2'],
    ['Offer', 'USD', 1, '5'],
    ['Won', 'EUR', 1, '7'],
  ])

  // What was won was won, also when it is archived. What was open is no business any more.
  for (const record_id of [deals[0], deals.at(-1)]) await ask('ada', 'archiveRecord', { record_id, archived: true })
  // Archiving took away the open deal in New and the won deal. New drops out, while Won keeps its
  // deal: three offers and one win make 4.
  expect(await count({ groupBy: [{ field: 'stage_id' }] })).toMatchObject({ value: 4, categories: ['Offer', 'Won'] })
  expect(Number((await count({ metric: { type: 'SUM' }, currency: 'EUR', status: 'WON' })).value)).toBe(7)
  expect(await listPipeline()).toEqual([
    ['Offer', 'EUR', 2, '100.2'],
    ['Offer', 'USD', 1, '5'],
    ['Won', 'EUR', 1, '7'],
  ])
  // The list behind a number holds what it counts.
  const listed = (address: string) => {
    // Reads the filters out of an address, so the count rests on the same text a link would carry.
    const { filters, search } = readAddress(new URLSearchParams(address))!
    const { counted } = search
    return ask('ada', 'countRecords', { kind: 'DEAL', filters, counted, today: '2026-01-01' })
  }
  expect(await listed('all=1&counted=true')).toMatchObject({ all: 4 })
  expect(await listed('status=WON&counted=true')).toMatchObject({ all: 1 })
  // The one won deal is archived by now, so without counted the list does not find it.
  expect(await listed('status=WON')).toMatchObject({ all: 0 })
})

test('what an accepted amendment has taken the place of is not added to it', async () => {
  const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name: 'Birch', contact_points: [] })
  const line = { name: 'Sail', unit: 'item', quantity: '1', discountBps: 0, taxBps: 0 }
  async function accept(unitPrice: string, others: object = {}) {
    const document = { currency: 'GBP', terms: '', validUntil: null, lines: [{ ...line, unitPrice }], ...others }
    const { record_id } = await ask('ada', 'saveQuoteVersion', { title: 'Sails', customer_id, document })
    expect(await ask('ada', 'issueQuotation', { record_id, version: 1 })).toMatchObject({ status: 'ISSUED' })
    const answer = { record_id, version: 1, status: 'ACCEPTED', evidence: 'Signed.' }
    expect(await ask('ada', 'noteQuoteAnswer', answer)).toMatchObject({ status: 'ACCEPTED' })
    return record_id as string
  }
  // The quotes of the first test are in euros and dollars, so pounds keep them out of this sum.
  const query = { entity: 'QUOTE', metric: { type: 'SUM' }, currency: 'GBP', status: 'ACCEPTED' }
  const sum = async () => Number((await ask('ada', 'runAnalytics', { query_json: query, timeZone: 'UTC' })).value)
  const amendsQuoteId = await accept('100')
  await accept('7')
  expect(await sum()).toBe(107)
  // The 80 takes the place of the 100 it amends, and the separate 7 stays: 80 + 7 = 87.
  await accept('80', { amendsQuoteId })
  expect(await sum()).toBe(87)
})
