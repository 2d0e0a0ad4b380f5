import { expect, test } from 'vitest'
import type { Draft } from '#common/core/records.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, database, door, endWaits } = await openTestDoor(features)

// Ada owns the workspace. Bea and Cem sell, Dan works there without the CRM.
const mail = (name: string) => `${name}@example.com`
for (const name of ['cem', 'dan']) await seedPerson(database, name)
const ada = { account: 'ada', email: mail('ada') }
await door.change(ada, async c => {
  const inside = c.systemIn('workspace')
  await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  for (const [name, permissions] of [
    ['cem', ['crm.access']],
    ['dan', []],
  ] as const)
    await inside.create('WorkspaceMembership', {
      user_id: name,
      user_email: mail(name),
      role_id: 'workspace-user',
      status: 'active',
      permissions: [...permissions],
    })
  const customer = { kind: 'COMPANY' as const, contact_points: [], contact_keys: [], owner_email: mail('ada') }
  await inside.create('CrmCustomer', { ...customer, id: 'linden', name: 'Linden' })
  await inside.create('List', { id: 'plans', name: 'Plans', space_id: 'studio' } as Draft<'List'>)
  const people = { owner_email: mail('bea'), reader_emails: [mail('cem')] }
  for (const id of ['spring', 'autumn'])
    await inside.create('CrmRecord', { id, kind: 'DEAL', title: id, customer_id: 'linden', status: 'OPEN', ...people })
})
const asBea = <K extends LinkedKind>(kind: K, record: object) =>
  door.change({ account: 'bea', email: mail('bea') }, c =>
    c.systemIn('workspace', 'bea').create(kind, record as Draft<K>),
  )

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}
const link = (source_entity: LinkedKind, source_id: string, { person = 'bea', linked = true, to = 'spring' } = {}) =>
  ask(person, 'linkResource', { record_id: to, source_entity, source_id, linked })
const titles = async (person: string, record_id = 'spring') => {
  const answer = await ask(person, 'recordResources', { record_id })
  return typeof answer === 'string' ? answer : answer.map(({ title }: { title: string }) => title)
}
const recordsOf = async (person: string, source_entity: LinkedKind, source_id: string) => {
  const answer = await ask(person, 'resourceRecords', { source_entity, source_id })
  return typeof answer === 'string' ? answer : answer.rows.map(({ id }: { id: string }) => id)
}

test('what is connected shows from both sides, to those alone who may open both', async () => {
  await asBea('Task', { id: 'call', title: 'Call them', list_id: 'plans' })
  const doc = { body_rich: '', revision: 1, scope_type: 'LIST', scope_id: 'plans' }
  await asBea('Doc', { id: 'prices', title: 'Prices', is_private: true, ...doc })
  await asBea('ChatChannel', { id: 'talk', type: 'DM', member_emails: [mail('bea'), mail('gil')] })
  for (const [kind, id] of [
    ['Task', 'call'],
    ['Doc', 'prices'],
    ['ChatChannel', 'talk'],
    ['Task', 'call'], // once more
  ] as const)
    expect(await link(kind, id)).toEqual({ linked: true })

  expect(await titles('bea')).toEqual(['Gil', 'Prices', 'Call them'])
  expect(await titles('cem')).toEqual(['Call them'])
  expect(await titles('dan')).toBe('404 NOT_FOUND')
  const told = async (person: string) => {
    const { rows } = await ask(person, 'getCrmActivity', { record_id: 'spring' })
    return rows.flatMap(({ resource }: { resource?: { title: string } }) => resource?.title ?? [])
  }
  expect(await told('bea')).toEqual(['Gil', 'Prices', 'Call them'])
  expect(await told('cem')).toEqual(['Call them'])
  expect(await recordsOf('cem', 'Task', 'call')).toEqual(['spring'])
  expect(await recordsOf('cem', 'Doc', 'prices')).toBe('404 NOT_FOUND')
  expect(await recordsOf('cem', 'Doc', 'none')).toBe('404 NOT_FOUND')
  expect(await recordsOf('dan', 'Task', 'call')).toBe('403 FORBIDDEN')
  for (const person of ['ada', 'bea', 'cem', 'dan']) {
    expect(await call(person, 'POST /entities/CrmLink/filter', { query: {} })).toEqual([])
    expect(await call(person, 'POST /entities/CrmLink/count', { field: 'record_id' })).toEqual({})
  }
})

test('a timeline tells what was connected and is no longer, to those alone who may open it', async () => {
  const doc = { body_rich: '', revision: 1, scope_type: 'LIST' as const, scope_id: 'plans', is_private: true }
  await asBea('Doc', { id: 'draft', title: 'Draft', ...doc })
  const told = async (person: string) =>
    (await ask(person, 'getCrmActivity', { record_id: 'autumn' })).rows.flatMap(
      ({ kind, resource }: Partial<CrmActivityEvent<'RESOURCE_LINKED'>>) =>
        resource?.entity_id === 'draft' ? kind : [],
    )
  await link('Doc', 'draft', { to: 'autumn' })
  await link('Doc', 'draft', { to: 'autumn', linked: false })
  expect(await told('bea')).toEqual(['RESOURCE_UNLINKED', 'RESOURCE_LINKED'])
  expect(await told('cem')).toEqual([])
  expect([await titles('bea', 'autumn'), await recordsOf('bea', 'Doc', 'draft')]).toEqual([[], []])

  await link('Doc', 'draft', { to: 'autumn' })
  expect(await titles('bea', 'autumn')).toEqual(['Draft'])
  expect(await told('bea')).toEqual(['RESOURCE_LINKED', 'RESOURCE_UNLINKED', 'RESOURCE_LINKED'])
  await link('Doc', 'draft', { to: 'autumn', linked: false })
})

test('beside a document that is connected a thousand times, people still find their deal', async () => {
  const doc = { title: 'Price list', body_rich: '', revision: 1, scope_type: 'LIST' as const, scope_id: 'plans' }
  await asBea('Doc', { id: 'list', ...doc })
  await link('Doc', 'list')
  const deal = { kind: 'DEAL', title: 'Fair', customer_id: 'linden', status: 'OPEN', owner_email: mail('ada') } as const
  await door.change(ada, async c => {
    const inside = c.systemIn('workspace')
    const { id: record_id } = await inside.create('CrmRecord', deal)
    for (let at = 0; at < 1000; at++)
      await inside.create('CrmLink', { record_id, source_entity: 'Doc', source_id: 'list' })
  })
  expect(await recordsOf('cem', 'Doc', 'list')).toEqual(['spring'])
})

test('only those connect something who edit the record and see the work', async () => {
  await asBea('Task', { id: 'ask', title: 'Ask them', list_id: 'plans' })
  await asBea('Task', { id: 'own', title: 'Only mine', list_id: 'plans', is_private: true })
  const others = { person: 'cem' }
  expect(await link('Task', 'ask', others)).toBe('403 FORBIDDEN')
  expect(await link('Task', 'none')).toBe('404 NOT_FOUND')
  expect(await link('Doc', 'ask')).toBe('404 NOT_FOUND')
  await door.change(ada, c => c.systemIn('workspace').update('CrmRecord', 'spring', { editor_emails: [mail('cem')] }))
  expect(await link('Task', 'ask', others)).toEqual({ linked: true })
  expect(await link('Task', 'own', others)).toBe('404 NOT_FOUND')
  expect(await link('Task', 'ask', { ...others, linked: false })).toEqual({ linked: false })
  expect(await link('Task', 'ask', { linked: false })).toEqual({ linked: false })
  expect(await titles('bea')).not.toContain('Ask them')
})

test('people choose from what they may open, and not again what is there', async () => {
  await asBea('Task', { id: 'write', title: 'Write to them', list_id: 'plans' })
  const found = async (source_entity: LinkedKind, text?: string) =>
    (await ask('bea', 'resourceChoices', { record_id: 'autumn', source_entity, text })).rows.map(
      ({ entity_id }: { entity_id: string }) => entity_id,
    )
  expect(await found('Task', 'write')).toEqual(['write'])
  expect(await found('ChatChannel', 'gil')).toEqual(['talk'])
  await link('Task', 'write', { to: 'autumn' })
  expect(await found('Task', 'write')).toEqual([])
  expect(await found('Task')).toContain('call')
})

test('of many tasks with the same name people get to the oldest', async () => {
  for (let at = 0; at < 25; at++) await asBea('Task', { id: `again-${at}`, title: 'Follow up', list_id: 'plans' })
  const search = { record_id: 'autumn', source_entity: 'Task', text: 'follow' }
  const first = await ask('bea', 'resourceChoices', search)
  const second = await ask('bea', 'resourceChoices', { ...search, after: first.next })
  const ids = [...first.rows, ...second.rows].map(({ entity_id }: { entity_id: string }) => entity_id)
  expect([ids.length, new Set(ids).size, second.hasMore]).toEqual([25, 25, false])
})

test('what is deleted loses its connection, unless somebody brings it back', async () => {
  const film = { clip_type: 'uploaded_video', source: 'upload', quality: 'original', duration_ms: 1 }
  await asBea('ScreenClip', { id: 'film', name: 'Tour', file_url: '/api/uploads/platform/film', ...film })
  await link('ScreenClip', 'film', { to: 'autumn' })
  await call('bea', 'DELETE /entities/ScreenClip/film')
  expect(await titles('bea', 'autumn')).not.toContain('Tour')
  await endWaits('dropLooseLinks')
  const [item] = await call('bea', 'POST /entities/TrashItem/filter', { query: { original_id: 'film' } })
  await door.change(ada, c => c.systemIn('workspace').restore(item.id))
  expect(await titles('bea', 'autumn')).toContain('Tour')

  await call('bea', 'DELETE /entities/ScreenClip/film')
  const [again] = await call('bea', 'POST /entities/TrashItem/filter', { query: { original_id: 'film' } })
  await door.change(ada, c => c.systemIn('workspace').purge(again.id))
  await endWaits('dropLooseLinks')
  const linked = () => door.change(ada, c => c.systemIn('workspace').list('CrmLink', { query: { source_id: 'film' } }))
  await expect.poll(linked).toEqual([])
})

test('the work of a lead goes on in the deal that comes of it', async () => {
  await asBea('Task', { id: 'measure', title: 'Measure the garden', list_id: 'plans' })
  const lead = await ask('bea', 'saveRecord', { kind: 'LEAD', title: 'Benches', customer_id: 'linden' })
  await link('Task', 'measure', { to: lead.id })
  const stages = [{ key: 'new', name: 'New', category: 'OPEN', probability: 10 }]
  const pipeline = await ask('ada', 'configurePipeline', { name: 'Sales', stages })
  const sale = { record_id: lead.id, amount: '5', currency: 'EUR', stage_id: pipeline.stages[0].id }
  const deal = await ask('bea', 'convertLead', { ...sale, revision: lead.record_revision })
  expect([await titles('bea', lead.id), await titles('bea', deal.id)]).toEqual([
    ['Measure the garden'],
    ['Measure the garden'],
  ])
})
