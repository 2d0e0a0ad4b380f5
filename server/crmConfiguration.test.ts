import { expect, test } from 'vitest'
import { z } from 'zod'
import packs from '#server/automations/packs/feature.ts'
import rules from '#server/automations/rules/feature.ts'
import chat from '#server/chat/feature.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import records from '#server/crm/records/feature.ts'
import playbooks from '#server/crm/sales/playbooks/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

/** Stores records as they are. */
const storing = feature({}, f =>
  f.path('POST /records', { input: { record: z.any() }, access: member, changes: true }, ({ record }, c) =>
    c.asSystem.create('CrmRecord', record),
  ),
)
const { call } = await openTestDoor([
  rules,
  packs,
  chat,
  configuration,
  customers,
  playbooks,
  records,
  workspaces,
  storing,
])
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(crypto.randomUUID()))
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
  // Forecasts ask how likely a stage was on an earlier day.
  const { rows } = await call('ada', `GET /entities/CrmPipeline/${id}/history`)
  expect(rows).toMatchObject([{ changed: { stages: { from: sales.stages, to: changed.stages } } }])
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

test('a team that had records keeps its name there when it is deleted', async () => {
  const record = { kind: 'LEAD', title: 'Oars', customer_id: 'linden', owner_email: 'ada@example.com', status: 'NEW' }
  await call('ada', 'POST /records', { record })
  const team = await ask('ada', 'createTeam', { name: 'Harbour crew' })
  await ask('ada', 'deleteTeam', { team_id: team.id })
  expect(await call('ada', 'GET /entities/CrmFormerTeam')).toMatchObject([{ team_id: team.id, name: 'Harbour crew' }])
})

test('what still holds deals or open tickets is not taken away', async () => {
  const stages = [stage('new'), stage('won', 'WON')]
  const pipeline = await ask('ada', 'configurePipeline', { name: 'Boats', stages })
  const queue = await ask('ada', 'configureQueue', { name: 'Harbour', timezone: 'UTC' })
  const [first] = pipeline.stages
  const common = { title: 'Spring order', customer_id: 'linden', owner_email: 'bea@example.com' }
  const deal = { ...common, kind: 'DEAL', pipeline_id: pipeline.id, stage_id: first.id, status: 'OPEN' }
  await call('ada', 'POST /records', { record: deal })
  await call('ada', 'POST /records', { record: { ...common, kind: 'TICKET', queue_id: queue.id, status: 'OPEN' } })

  const change = (input: object) =>
    ask('ada', 'configurePipeline', { id: pipeline.id, name: 'Boats', stages, ...input })
  expect(await change({ stages: [stage('won', 'WON')] })).toBe('409 CRM_STAGE_IN_USE')
  expect(await change({ stages: [stage('new', 'LOST'), stage('won', 'WON')] })).toBe('409 CRM_STAGE_IN_USE')
  expect(await change({ archived: true })).toBe('409 CRM_DEALS_OPEN')
  expect(await change({ stages: [stage('new', 'LOST'), stage('won', 'WON')], moves: { new: 'new' } })).toMatch(/^409/)
  expect(await change({ stages: [stage('won', 'WON')], moves: { new: 'won' } })).toMatch(/^409/) // nobody has won it
  const kept = await change({ stages: [stage('first'), stage('won', 'WON')], moves: { new: 'first' } })
  const [moved] = await call('ada', 'POST /entities/CrmRecord/filter', { query: { pipeline_id: pipeline.id } })
  expect(moved).toMatchObject({ stage_id: kept.stages[0].id, status: 'OPEN' })
  const former = { id: first.id, name: 'NEW', category: 'OPEN', successor_id: kept.stages[0].id }
  expect(kept.former_stages).toEqual([former]) // its past still names it
  const again = await change({ stages: [stage('first'), stage('new'), stage('won', 'WON')] })
  expect(again).toMatchObject({ former_stages: kept.former_stages })
  expect(again.stages[1].id).not.toBe(first.id)
  const away = { id: queue.id, name: 'Harbour', timezone: 'UTC', archived: true }
  expect(await ask('ada', 'configureQueue', away)).toBe('409 CRM_TICKETS_OPEN')
})
