import type { RecordOf } from '#common/core/records.ts'
import { openCalls } from '#tests/benchCalls.ts'
import type { Bench, Piece } from '#tests/openBench.ts'
import { addSampleInvoices } from '#tests/sampleInvoices.ts'

/** Begins copies of a record, each with a `name` of its own. */
const copies = (parent = 'parent', series = 'series') => `
  insert into record (kind, id, home, parent, place, readers, circle, author, series, created, open, doc, keys, words)
  select kind, name, home, ${parent}, place, readers, circle, author, ${series}, now() - n * interval '2 minutes'`

/** Copies a deal, an invoice and the link between them: each deal has ten invoices, and a quarter of these are open. */
async function fill({ database: { query }, count }: Pick<Bench, 'database' | 'count'>, ask: Ask) {
  await query(
    `insert into record (kind, id, home, parent, place, author, doc, words)
    select 'CrmCustomer', 'buyer-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object('kind', 'COMPANY',
      'name', 'Buyer ' || n, 'contact_points', '[]'::jsonb, 'contact_keys', '[]'::jsonb, 'owner_email', 'ada@example.com'), ' buyer ' || n || ' '
    from generate_series(1, $1) n`,
    [count(20_000)],
  )
  const stages = ['OPEN', 'WON'].map(category => ({ key: category, name: category, category, probability: 50 }))
  const pipeline = (await ask('configurePipeline', { name: 'Harbour', stages })) as RecordOf<'CrmPipeline'>
  const ids = pipeline.stages.map(({ id }) => id)
  const first = {
    kind: 'DEAL',
    title: 'First',
    amount: '10',
    currency: 'EUR',
    customer_id: 'buyer-1',
    stage_id: ids[0],
  }
  const deal = (await ask('saveRecord', first)) as RecordOf<'CrmRecord'>
  const sample = await addSampleInvoices(ask, 'buyer-1', connection_id =>
    ask('/entities/CrmAccountingResource/filter', { query: { connection_id } }),
  )
  const linked = { record_id: deal.id, resource_id: sample.open.id }
  const { reviewHash } = (await ask('reviewLink', linked)) as { reviewHash: string }
  const link = (await ask('saveLink', { ...linked, reviewHash })) as RecordOf<'CrmAccountingLink'>
  await query(
    `${copies('parent', '($3::text[])[stage]')}, open, doc || jsonb_build_object('title', 'Order ' || n, 'customer_id', 'buyer-' || n,
      'stage_id', ($3::text[])[stage], 'status', (array['OPEN', 'WON'])[stage], 'amount', (n * 7919 % 100000)::text),
      array['customer_id:buyer-' || n], ' order ' || n || ' '
    from record, generate_series(1, $2) n, concat('order-', n) name, lateral (select 1 + (n % 5 / 4) stage) x where id = $1`,
    [deal.id, count(20_000), ids],
  )
  await query(
    `${copies()}, n % 4 = 0, doc || jsonb_build_object('externalId', name, 'number', 'N' || n, 'is_open', n % 4 = 0,
      'dueOn', (current_date - n % 300)::text), array['number:N' || n, 'resourceType:INVOICE'], ' n' || n || ' '
    from record, generate_series(1, $2) n, concat('bill-', n) name where id = $1`,
    [sample.open.id, count(200_000)],
  )
  await query(
    `${copies(`'order-' || 1 + n % $3::int`, `'bill-' || n`)}, open,
      doc || jsonb_build_object('record_id', 'order-' || 1 + n % $3::int, 'resource_id', 'bill-' || n), array['resource_id:bill-' || n], words
    from record, generate_series(1, $2) n, concat('billed-', n) name where id = $1`,
    [link.id, count(200_000), count(20_000)],
  )
  await query('vacuum analyze record')
}
type Ask = <Answer>(name: string, input: object) => Promise<Answer>

/** 200,000 invoices of 20,000 deals: what customers owe, and what the quarter will bring. */
const measureRevenue: Piece = async ({ server, database, count, report }) => {
  const call = openCalls(server.address, 'ada')
  const ask: Ask = async (name, input) => {
    const answer = JSON.parse(await call('POST', name.startsWith('/') ? name : `/functions/${name}`, input))
    return name.startsWith('/') ? answer : answer.data
  }
  await fill({ database, count }, ask)
  const today = new Date().toISOString().slice(0, 10)
  const forecast = await ask<RecordOf<'CrmForecast'>>('saveForecast', {
    label: 'All',
    currency: 'EUR',
    timezone: 'UTC',
    asOfDate: today,
    closesFrom: '',
    closesTo: '',
    visibility: 'PRIVATE',
    owner_email: '',
  })
  const pieces: [string, () => Promise<unknown>, number][] = [
    [
      'what customers owe, with the totals of 50,000 open invoices',
      () => Promise.all([ask('listCollections', { today }), ask('sumCollections', {})]),
      300,
    ],
    ['… found by a number', () => ask('listCollections', { today, text: 'N1234' }), 150],
    ['… found by a customer', () => ask('listCollections', { today, text: 'Buyer 77' }), 150],
    ['a forecast over 20,000 deals', () => ask('readForecast', { forecast_id: forecast.id }), 1000],
  ]
  for (const [name, work, atMost] of pieces) {
    const times: number[] = []
    for (let run = 0; run < count(9) + 1; run++) {
      const start = performance.now()
      await work()
      times.push(performance.now() - start)
    }
    const settled = times.slice(1).toSorted((one, other) => one - other)
    report(name, settled[Math.floor(settled.length / 2)]!, 'ms', { atMost })
  }
}
export default measureRevenue
