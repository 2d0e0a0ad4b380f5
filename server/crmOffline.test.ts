import { expect, test, vi } from 'vitest'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import offline from '#server/crm/foundation/offline/feature.ts'
import records from '#server/crm/records/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const { call, database, door } = await openTestDoor([configuration, customers, offline, records, roles, workspaces])

// Ada owns the workspace; Bea and Cem sell.
const mail = (name: string) => `${name}@example.com`
await seedPerson(database, 'cem')
await door.change({ account: 'ada', email: mail('ada') }, async c => {
  const inside = c.systemIn('workspace')
  const permissions = ['crm.access']
  await inside.update('WorkspaceMembership', 'member-bea', { permissions })
  const cem = { user_id: 'cem', user_email: mail('cem'), role_id: 'workspace-user', status: 'active' as const }
  await inside.create('WorkspaceMembership', { ...cem, permissions })
  const customer = { kind: 'COMPANY' as const, contact_points: [], contact_keys: [], owner_email: mail('ada') }
  await inside.create('CrmCustomer', { ...customer, id: 'linden', name: 'Linden' })
  const record = { kind: 'LEAD' as const, customer_id: 'linden', status: 'NEW' as const, owner_email: mail('ada') }
  for (const [id, people] of [
    ['spring', { editor_emails: [mail('bea')] }],
    ['autumn', { reader_emails: [mail('bea')] }],
    ['secret', {}],
  ] satisfies [string, object][])
    await inside.create('CrmRecord', { ...record, id, title: id, ...people })
})

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}
const change = (record_id: string, fields: object) =>
  door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', record_id, fields),
  )
const reviewed = true
const pack = { record_ids: ['autumn', 'spring', 'secret'], reviewed }

test('a quotation that somebody has taken along keeps the title of its document, and takes notes', async () => {
  const offer = { kind: 'QUOTE' as const, status: 'ACCEPTED' as const, title: 'Offer', customer_id: 'linden' }
  const people = { owner_email: mail('ada'), editor_emails: [mail('bea')] }
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').create('CrmRecord', { ...offer, ...people, id: 'offer' }),
  )
  const { id: pack_id } = await ask('bea', 'prepareOfflinePack', { record_ids: ['offer'], reviewed })
  const [{ revision }] = (await ask('bea', 'getOfflinePack', { pack_id })).items
  const sync = (operation: string, body: string) =>
    ask('bea', 'syncOfflineEdit', { pack_id, record_id: 'offer', revision, operation, body, reviewed })
  expect(await sync('RENAME', 'Another offer')).toBe('400 CRM_QUOTE_NOT_TYPED')
  expect(await sync('NOTE', 'They were glad')).toMatchObject({ title: 'Offer' })
})

test('a pack holds what its owner reads, for some hours, and nobody else gets it', async () => {
  const { id: pack_id } = await ask('bea', 'prepareOfflinePack', pack)
  const { items, expiresAt } = await ask('bea', 'getOfflinePack', { pack_id })
  expect(items).toMatchObject([
    { id: 'autumn', customerName: 'Linden', canEdit: false },
    { id: 'spring', title: 'spring', canEdit: true },
  ])
  expect(expiresAt - Date.now()).toBeLessThan(4 * 3_600_000)
  expect(await ask('cem', 'getOfflinePack', { pack_id })).toMatch('404')
  expect(await ask('cem', 'prepareOfflinePack', pack)).toMatch('404')

  await change('autumn', { reader_emails: [] })
  expect((await ask('bea', 'getOfflinePack', { pack_id })).items).toHaveLength(1)
})

test('what was changed offline comes once, unless somebody has changed the record since', async () => {
  const { id: pack_id } = await ask('bea', 'prepareOfflinePack', pack)
  const read = async () => (await ask('bea', 'getOfflinePack', { pack_id })).items.at(-1)
  const sync = (revision: number, operation: string, body: string) =>
    ask('bea', 'syncOfflineEdit', { pack_id, record_id: 'spring', revision, operation, body, reviewed })

  const { revision } = await read()
  const renamed = await sync(revision, 'RENAME', 'Spring order')
  expect(renamed).toMatchObject({ title: 'Spring order' })
  expect(renamed.revision).toBeGreaterThan(revision)
  expect(await sync(revision, 'RENAME', 'Spring order')).toEqual(renamed) // the same file once more
  expect(await sync(revision, 'RENAME', 'Summer order')).toMatch('409')

  const { windows } = await database.transaction(async ({ query }) => {
    await query(`select from record where id = 'spring' for update`) // somebody else is at work there
    const windows = [1, 2].map(() => sync(renamed.revision, 'NOTE', 'They want blue'))
    await expect.poll(() => database.query('select from pg_locks where not granted')).toHaveLength(2)
    return { windows }
  })
  expect(await Promise.all(windows)).toEqual(expect.arrayContaining([renamed, '409 CRM_NOTE_THERE']))
  await change('spring', { status: 'CONTACTED' })
  expect(await sync(renamed.revision, 'NOTE', 'Or green')).toMatch('409')

  vi.useFakeTimers({ now: Date.now() + 4 * 3_600_000, toFake: ['Date'] })
  const late = await sync((await read()).revision, 'NOTE', 'Too late')
  vi.useRealTimers()
  expect(late).toMatch('409')
  const stored = await call('ada', 'POST /entities/CrmNote/filter', { query: { record_id: 'spring' } })
  expect(stored).toMatchObject([{ body: 'They want blue' }])
})
