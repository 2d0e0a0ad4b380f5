import { expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { RecordFigures } from '#common/crm/records/list/functions.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import records from '#server/crm/records/feature.ts'
import lists from '#server/crm/records/list/feature.ts'
import playbooks from '#server/crm/sales/playbooks/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([configuration, customers, records, playbooks, lists, roles, workspaces])
await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
  const inside = c.systemIn('workspace')
  await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  const linden = { id: 'linden', kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
  await inside.create('CrmCustomer', { ...linden, owner_email: 'ada@example.com' })
})
const stages = ['OPEN', 'WON'].map(category => ({ key: category, name: category, category, probability: 50 }))
const { data: pipeline } = (await call('ada', 'POST /functions/configurePipeline', { name: 'Sales', stages })) as {
  data: RecordOf<'CrmPipeline'>
}
const [open, won] = pipeline.stages.map(({ id }) => id)

async function add(person: string, amount: string, currency: string, stage_id = open) {
  const fields = { kind: 'DEAL', title: 'Order', customer_id: 'linden', expected_close: '2026-01-10' }
  const { data } = await call(person, 'POST /functions/saveRecord', { ...fields, amount, currency, stage_id })
  return data as RecordOf<'CrmRecord'>
}
const count = async (person: string, filters: object = {}) => {
  const input = { kind: 'DEAL', filters, days: ['', '2026-01-31'], today: '2026-02-01' }
  return ((await call(person, 'POST /functions/countRecords', input)) as { data: RecordFigures }).data
}

test('lists are filtered and sorted by all that their records say', async () => {
  const deals = [await add('ada', '9', 'EUR'), await add('ada', '10.50', 'EUR'), await add('ada', '10', 'TRY', won)]
  const find = async (search: object) =>
    ((await call('ada', 'POST /entities/CrmRecord/filter', search)) as RecordOf<'CrmRecord'>[]).map(({ id }) => id)
  const ticket = { kind: 'TICKET', title: 'Late', status: 'OPEN', queue_id: 'support', priority: 'HIGH' } as const
  const deal = { pipeline_id: 'sales', stage_id: 'new', amount: '7.50', currency: 'EUR', expected_close: '2026-01-31' }
  const people = { customer_id: 'linden', owner_email: 'ada@example.com', team_id: 'north' }
  const first = await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').create('CrmRecord', {
      ...ticket,
      ...deal,
      ...people,
      archived_at: '2026-01-01T00:00:00.000Z',
    }),
  )
  const lost: string[] = []
  for (const [field, value] of Object.entries(first)) {
    const same = await find({ query: { [field]: value } })
    const others = await find({ where: [{ field, texts: [String(value)], isNot: true }] })
    if (!same.includes(first.id) || others.includes(first.id)) lost.push(field)
  }
  expect(lost).toEqual([])
  const [nine, more, ten] = deals.map(({ id }) => id)
  const query = { archived_at: null }
  expect(await find({ query, sort: '-amount', order: 'missing last' })).toEqual([more, ten, nine])
  expect(await find({ query, sort: '-updated_date' })).toEqual([ten, more, nine])
  expect(await find({ where: [{ field: 'amount', texts: ['9.5', '10'], isRange: true }] })).toEqual([ten])
  for (const { id } of deals)
    await call('ada', 'POST /functions/archiveRecord', { record_id: id, archived: true }, named(id))
})

test('everybody gets the numbers and exact sums of the deals that they may see, in each currency', async () => {
  await add('ada', '0.10', 'EUR')
  await add('ada', '5', 'TRY')
  const own = [await add('bea', '0.20', 'EUR'), await add('bea', '7', 'EUR', won)]
  expect(await count('bea')).toEqual({
    groups: [
      { value: open, count: 1, sums: [{ currency: 'EUR', sum: '0.20' }] },
      { value: won, count: 1, sums: [{ currency: 'EUR', sum: '7' }] },
    ].toSorted((one, other) => (one.value! < other.value! ? -1 : 1)),
    all: 2,
    mine: 2,
    overdue: 1, // what is won is not late
  })
  const all = await count('ada')
  expect(all.groups.find(({ value }) => value === open)).toEqual({
    value: open,
    count: 3,
    sums: [
      { currency: 'EUR', sum: '0.30' },
      { currency: 'TRY', sum: '5' },
    ],
  })
  // The tabs go on saying how many there are while one of them is open.
  expect(await count('ada', { owner: 'ME', closing: 'OVERDUE' })).toMatchObject({ all: 4, mine: 2, overdue: 3 })

  const rows = [...own, await add('ada', '1', 'EUR')].map(({ id }) => ({ id }))
  const input = { rows: [...rows, { id: own[0]!.id, revision: '2020-01-01T00:00:00.000Z' }], team_id: null }
  const { data } = await call('bea', 'POST /functions/assignRecords', { ...input, owner_email: 'ada@example.com' })
  // The last is Bea's no more, and somebody has changed it.
  expect((data as RecordOf<'CrmBatch'>).results.map(({ committed, code }) => code ?? committed)).toEqual([
    true,
    true,
    'NOT_FOUND',
    'NOT_FOUND',
  ])
  expect(await count('bea')).toMatchObject({ groups: [], all: 0 })
})

test('the currency of most deals comes first in each stage, also where others lead', async () => {
  await add('ada', '1', 'TRY', won)
  await add('ada', '1', 'TRY', won)
  const { groups } = await count('ada')
  for (const { sums } of groups) expect(sums.map(({ currency }) => currency)).toEqual(['EUR', 'TRY'])
})
