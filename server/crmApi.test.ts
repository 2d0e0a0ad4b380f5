/*
 * Drives the CRM's workspace API through machine keys, against one in-memory setup of features,
 * database and door made at the top. The three tests share that state and depend on running in
 * order: customers saved by the first are listed in the second. Requests go in with a key as
 * token, while changes to members, roles and the workspace are written past the API, so a key's
 * reach can be seen to shift between two identical requests.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import type { CrmApi } from '#common/crm/api/functions.ts'
import { fieldPermission } from '#common/crm/governance/fieldAccess.ts'
import { feature } from '#server/core/feature.ts'
import { machine, makeMachineKey } from '#server/core/reach/machineKeys.ts'
import api from '#server/crm/api/feature.ts'
import pricing from '#server/crm/commercial/pricing/feature.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import agreements from '#server/crm/operations/agreements/feature.ts'
import properties from '#server/crm/properties/feature.ts'
import records from '#server/crm/records/feature.ts'
import distribution from '#server/crm/sales/distribution/feature.ts'
import playbooks from '#server/crm/sales/playbooks/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { combineCustomers } from '#tests/combineCustomers.ts'
import { openTestDoor } from '#tests/door.ts'

/**
 * A route declared outside the CRM with machine access, so that the last test can find it among
 * the reference's native routes. Its handler returns an empty object because only the declaration
 * matters.
 */
const plants = feature({}, f =>
  f.path(
    'POST /workspace-api/v1/:workspace_id/plants',
    { input: { workspace_id: z.string() }, access: machine('automations:events'), changes: true },
    () => ({}),
  ),
)
const features = [
  plants,
  agreements,
  api,
  pricing,
  configuration,
  customers,
  properties,
  records,
  distribution,
  playbooks,
  roles,
  workspaces,
]
const { call, database, door } = await openTestDoor(features)

/**
 * The author counts as much as the scopes: the tests below show a key refused when its scope fits
 * but its author lacks the permission.
 */
const makeKey = (author: string, ...scopes: string[]) =>
  makeMachineKey(database, { home: 'workspace', purpose: 'api', name: 'Till', scopes, author, until: null })
const key = await makeKey('ada@example.com', 'crm:read', 'crm:write')
/**
 * A successful call yields an object with data, a refused one a string such as '403 FORBIDDEN'.
 * Destructuring data from a refusal therefore gives undefined.
 */
const ask = (token: string, path: string, input: object = {}) =>
  call(token, `POST /workspace-api/v1/workspace/crm/${path}`, input, { 'x-workspace-id': '' })
const change = (kind: 'WorkspaceMembership' | 'Workspace' | 'Role', id: string, patch: object) =>
  door.change({ account: 'ada', email: 'ada@example.com' }, c => c.systemIn('workspace').update(kind, id, patch))

test('a program does what the maker of its key may do, once for each request', async () => {
  const customer = { kind: 'COMPANY', name: 'Linden', operation_id: 'customer-1' }
  const { data: linden } = await ask(key, 'saveCustomer', customer)
  expect(linden).toMatchObject({ name: 'Linden', owner_email: 'ada@example.com' })
  // They were also there under another name, to which the lead belongs.
  const { data: former } = await ask(key, 'saveCustomer', {
    kind: 'COMPANY',
    name: 'Linden Ltd',
    operation_id: 'customer-2',
    contact_points: [{ kind: 'EMAIL', value: 'hello@linden.example' }],
  })
  // Combining comes before the lead is saved, so the lead names a customer id that has already
  // been merged into linden.
  await combineCustomers(call, linden.id, former.id)
  const lead = { kind: 'LEAD', title: 'Desks', customer_id: former.id, operation_id: 'lead-0001' }
  // Both requests leave without waiting for each other and carry the same operation_id, so the
  // second may arrive while the first is still running.
  const [{ data: one }, { data: other }] = await Promise.all([
    ask(key, 'saveRecord', lead),
    ask(key, 'saveRecord', lead),
  ])
  expect(other.id).toBe(one.id)
  const { data: leads } = await ask(key, 'listRecords', { kind: 'LEAD' })
  // One row proves the pair made a single lead, and its customer_id is linden.id although
  // former.id was sent.
  expect(leads).toMatchObject({ rows: [{ id: one.id, title: 'Desks', customer_id: linden.id }], hasMore: false })
  const { data: known } = await ask(key, 'listCustomers')
  expect(known.rows).toMatchObject([{ id: linden.id, contact_points: [{ value: 'hello@linden.example' }] }])

  const original = (what: string, originalRequestKey: string) =>
    ask(key, `saveRecord/requests/${what}`, { originalRequestKey }).then(({ data }) => data)
  expect(await original('check', 'lead-0001')).toMatchObject({ state: 'done', answer: { id: one.id } })
  // lead-0002 is cancelled before it was ever sent. The later save under that id is then refused
  // with 409, though its other fields equal those of the lead that succeeded.
  expect(await original('cancel', 'lead-0002')).toEqual({ state: 'cancelled' })
  expect(await ask(key, 'saveRecord', { ...lead, operation_id: 'lead-0002' })).toBe('409 REQUEST_CANCELLED')
  // Another key knows nothing of it.
  const stranger = await makeKey('ada@example.com', 'crm:write')
  const input = { originalRequestKey: 'lead-0001' }
  // The stranger has the same author as the first key, so request ids are kept apart by key, not
  // by person: lead-0001 is done for one and open for the other.
  expect(await ask(stranger, 'saveRecord/requests/check', input)).toEqual({ data: { state: 'open' } })
})

test('a key opens what it is for, and no more than its maker may see and take out', async () => {
  const [reading, writing] = [
    await makeKey('bea@example.com', 'crm:read'),
    await makeKey('bea@example.com', 'crm:write'),
  ]
  for (const [token, path] of [
    [reading, 'saveCustomer'],
    [writing, 'listCustomers'],
    [reading, 'listCustomers'], // she does not use the CRM
    ['ada', 'listCustomers'],
    ['', 'listCustomers'],
  ] as const)
    expect([path, await ask(token, path)]).toEqual([path, '403 FORBIDDEN'])
  // This key holds both CRM scopes, so a 404 means the operation is not offered at this path,
  // whereas a missing scope would give 403.
  expect(await ask(key, 'archiveRecord')).toMatch(/^404/)

  await change('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  expect(await ask(reading, 'listCustomers')).toBe('403 FORBIDDEN')
  // Listing through a key hands data out, so crm.access alone was refused above and data.export is
  // needed too. The patch names both permissions.
  await change('WorkspaceMembership', 'member-bea', { permissions: ['crm.access', 'data.export'] })
  const contact_points = [{ kind: 'PHONE', value: '+4940555017' }]
  await ask(key, 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points })
  // Seeing the number here first gives the later absence its meaning: only the role's field
  // permission changes in between.
  expect(JSON.stringify(await ask(reading, 'listCustomers'))).toContain('+4940555017')
  await change('Role', 'workspace-user', {
    field_permissions: { [fieldPermission('contact_points', 'export')]: false },
  })
  const { data } = await ask(reading, 'listCustomers')
  // Denying export of one field keeps the rows and drops just that field's values. Linden comes
  // from the first test, and the customer merged into it has no row of its own.
  expect(data.rows.map(({ name }: { name: string }) => name)).toEqual(['Sara', 'Linden'])
  expect(JSON.stringify(data)).not.toContain('+4940555017')
})

test('the reference says what each function takes, and the key of whoever has left opens nothing', async () => {
  const { data }: { data: CrmApi } = await call('ada', 'POST /functions/readCrmApi', {})
  expect(data.operations.find(({ id }) => id === 'addRecordNote')).toEqual({
    id: 'addRecordNote',
    label: expect.arrayContaining(['Add a private note']),
    method: 'POST',
    path: 'workspace-api/v1/workspace/crm/addRecordNote',
    scope: 'crm:write',
    requestBody: { operation_id: expect.anything(), record_id: 'text', body: 'text' },
    mode: 'WRITE',
    family: 'CRM_NOTE',
  })
  expect(data.nativeRoutes).toContainEqual({
    method: 'POST',
    path: 'workspace-api/v1/workspace/plants',
    scope: 'automations:events',
  })
  // The list is read between the two changes, which shows that handing over ownership leaves the
  // key working and that the final 403 comes from deactivating its author's membership.
  await change('Workspace', 'workspace', { owner_email: 'bea@example.com' })
  expect(await ask(key, 'listCustomers')).toMatchObject({ data: { rows: expect.anything() } })
  await change('WorkspaceMembership', 'member-ada', { status: 'deactivated' })
  expect(await ask(key, 'listCustomers')).toBe('403 FORBIDDEN')
})
