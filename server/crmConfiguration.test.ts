import { expect, test } from 'vitest'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import records from '#server/crm/records/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call } = await openTestDoor([configuration, customers, records])
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const stage = (key: string, category = 'OPEN') => ({ key, name: key.toUpperCase(), category, probability: 40 })

test('admins make pipelines, whose stages stay the same when they get other names and places', async () => {
  const sales = await ask('ada', 'configurePipeline', { name: 'Sales', stages: [stage('new'), stage('won', 'WON')] })
  expect(sales).toMatchObject({ key: 'sales', archived: false })
  const { id, record_revision: revision } = sales
  const stages = [stage('won', 'WON'), stage('offer'), { ...stage('new'), name: 'Enquiry' }]
  const changed = await ask('ada', 'configurePipeline', { id, revision, name: 'فروش', stages })
  expect(changed).toMatchObject({ id, key: 'sales', name: 'فروش' })
  expect(changed.stages[0].id).toBe(sales.stages[1].id)
  expect(changed.stages[2].id).toBe(sales.stages[0].id)
  expect(await ask('ada', 'configurePipeline', { id, revision, name: 'Sales', stages })).toBe('409 STALE')
})

test('a code is there once', async () => {
  const queue = (input: object) => ask('ada', 'configureQueue', { timezone: 'Asia/Tehran', ...input })
  expect(await queue({ name: 'Support' })).toMatchObject({ key: 'support' })
  expect(await queue({ name: 'Support!' })).toMatchObject({ key: 'support-2' })
  expect(await queue({ name: 'پشتیبانی' })).toMatchObject({ key: 'queue' })
  expect(await queue({ name: 'Help', key: 'support' })).toBe('409 CRM_KEY_IN_USE')
  const stages = [stage('new'), stage('new')]
  expect(await ask('ada', 'configurePipeline', { name: 'Sales', stages })).toBe('400 CRM_SAME_STAGES')
})
