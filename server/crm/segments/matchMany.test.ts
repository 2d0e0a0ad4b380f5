import { expect, test } from 'vitest'
import { toLean } from '#server/core/records/lean.ts'
import { matchMany } from '#server/crm/segments/matchMany.worker.ts'

test('of very many customers, a worker finds those who meet the conditions', async () => {
  const all = Array.from({ length: 20_000 }, (_, at) => ({ id: `c${at}`, name: `Customer ${at}` }))
  const customers = toLean('CrmCustomer', ['id', 'name', 'owner_email'], all)
  const values = toLean('CrmPropertyValue', ['target_id', 'property_id', 'value'], [])
  const conditions = { operator: 'AND' as const, conditions: [{ field: 'name', op: 'ends_with', value: '77' }] }
  const asked = { conditions, customers, values, own: [], seesAll: true, me: 'ada@example.com', timeZone: 'UTC' }
  const texts = customers.texts.splice(0).map(text => ({ of: 'customers' as const, text }))
  expect(await matchMany('ada', asked as never, undefined, texts)).toHaveLength(200)
})
