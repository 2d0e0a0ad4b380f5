import { expect, test } from 'vitest'
import type { GrowthEffect } from '#common/crm/governance/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, database } = await openTestDoor(features)

let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return typeof answer === 'string' ? answer : answer.data
}
const property = (key: string, name: string, more?: object) => ({
  key,
  family: 'PROPERTY',
  input: { name, type: 'text', target: 'CUSTOMER', ...more },
})
const namesOf = async () =>
  (await call('ada', 'GET /entities/CrmProperty')).map(({ name }: { name: string }) => name).toSorted()

test('several changes are tried out together, and only those count that somebody publishes', async () => {
  const { id: area } = await ask('ada', 'configureProperty', { ...property('', 'Area').input, publish: true })
  await ask('ada', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points: [] })
  const { id: draft_id } = await ask('ada', 'saveGrowthDraft', {
    name: 'Spring',
    entries: [
      property('a', 'Region', { id: area }),
      property('b', 'Boats', { type: 'number' }),
      property('c', 'Size', { type: 'dropdown' }), // without options
    ],
  })
  const countJobs = async () => (await database.query('select from job')).length
  const before = await countJobs()
  const simulation = await ask('ada', 'simulateGrowthDraft', { draft_id })
  expect(simulation.effects).toMatchObject([
    { key: 'a', matchingCount: 1 },
    { key: 'b', matchingCount: 1 },
    { key: 'c', problem: { message: expect.stringContaining('option') } },
  ])
  expect(simulation.effects.flatMap(({ problem }: GrowthEffect) => problem ?? [])).toHaveLength(1)
  expect([await namesOf(), await countJobs()]).toEqual([['Area'], before])

  const publish = (selected: string[], { revision } = simulation) =>
    ask('ada', 'publishGrowthDraft', { draft_id, revision, selected })
  expect(await publish(['b', 'c'])).toMatch(/^400/)
  expect(await namesOf()).toEqual(['Area'])
  expect(await publish(['a', 'b'])).toMatchObject({ published: ['a', 'b'] })
  expect(await namesOf()).toEqual(['Boats', 'Region'])
  expect(await publish(['a'], await ask('ada', 'simulateGrowthDraft', { draft_id }))).toBe('409 CRM_CHANGE_PUBLISHED')
})

test('a new name is published without what somebody prepares of the property', async () => {
  const { id } = await ask('ada', 'configureProperty', { ...property('', 'Berth').input, publish: true })
  await ask('ada', 'configureProperty', { id, name: 'Berth', required: true })
  const entries = [{ key: 'a', family: 'PROPERTY', input: { id, name: 'Mooring', labelFa: 'لنگرگاه' } }]
  const { id: draft_id } = await ask('ada', 'saveGrowthDraft', { name: 'Names', entries })
  const { revision } = await ask('ada', 'simulateGrowthDraft', { draft_id })
  await ask('ada', 'publishGrowthDraft', { draft_id, revision, selected: ['a'] })
  const renamed = await call('ada', `GET /entities/CrmProperty/${id}`)
  expect(renamed).toMatchObject({ name: 'Mooring', version: 2, drafted_at: expect.any(String) })
  expect(renamed.current).toMatchObject({ labelFa: 'لنگرگاه', required: false })
  await ask('ada', 'configureProperty', { id, name: 'Mooring', publish: true })
  const { current } = await call('ada', `GET /entities/CrmProperty/${id}`)
  expect(current).toMatchObject({ labelFa: 'لنگرگاه', required: true })
})

test('scoring rules and segments are drafted as properties are', async () => {
  const segment = (key: string, kind: string) => ({
    key,
    family: 'SEGMENT',
    input: { name: key, visibility: 'WORKSPACE', definition: { customers: null, records: [{ kind, filters: {} }] } },
  })
  const qualified = { id: 'qualified', field: 'lead.status', op: 'is', value: 'QUALIFIED', points: 10 }
  const scoring = { name: 'Qualified', conditions: [qualified], engagement: [], routeFromTerritory: false }
  const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'PERSON', name: 'Mira', contact_points: [] })
  await ask('ada', 'saveRecord', { kind: 'LEAD', title: 'Roof', customer_id })
  const entries = [segment('leads', 'LEAD'), segment('deals', 'DEAL'), { key: 's', family: 'SCORING', input: scoring }]
  const { id: draft_id } = await ask('ada', 'saveGrowthDraft', { name: 'Summer', entries })
  const { revision, effects } = await ask('ada', 'simulateGrowthDraft', { draft_id })
  expect(effects).toEqual([
    { key: 'leads', family: 'SEGMENT', matchingCount: 1 },
    { key: 'deals', family: 'SEGMENT', matchingCount: 0 },
    { key: 's', family: 'SCORING' },
  ])
  await ask('ada', 'publishGrowthDraft', { draft_id, revision, selected: ['leads', 's'] })
  expect(await call('ada', 'GET /entities/CrmSegment')).toMatchObject([{ name: 'leads' }])
  expect(await call('ada', 'GET /entities/CrmScoringRule')).toMatchObject([{ version: 1 }])
})

test('what was changed since a simulation is not published by it', async () => {
  const { id } = await ask('ada', 'configureProperty', { ...property('', 'Harbour').input, publish: true })
  const { id: draft_id } = await ask('ada', 'saveGrowthDraft', {
    name: 'Names',
    entries: [property('a', 'Port', { id })],
  })
  const { revision } = await ask('ada', 'simulateGrowthDraft', { draft_id })
  await ask('ada', 'configureProperty', { ...property('', 'Quay', { id }).input, publish: true })
  expect(await ask('ada', 'publishGrowthDraft', { draft_id, revision, selected: ['a'] })).toBe(
    '409 CRM_SIMULATED_OTHER',
  )
  expect(await namesOf()).toContain('Quay')
  for (const name of ['simulateGrowthDraft', 'publishGrowthDraft'])
    expect(await ask('bea', name, { draft_id, revision, selected: ['a'] })).toBe('403 FORBIDDEN')
})
