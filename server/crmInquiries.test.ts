import { beforeAll, beforeEach, expect, test } from 'vitest'
import type { OriginalInquiry } from '#common/crm/inquiries/functions.ts'
import console from '#server/console/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { feature } from '#server/core/feature.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import inquiries from '#server/crm/inquiries/feature.ts'
import records from '#server/crm/records/feature.ts'
import distribution from '#server/crm/sales/distribution/feature.ts'
import playbooks from '#server/crm/sales/playbooks/feature.ts'
import { notify, type Telling } from '#server/notifications/shared/notify.ts'
import roles from '#server/roles/feature.ts'
import website from '#server/website/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const told: string[] = []
const listener = feature({}, f =>
  f.job(notify, ({ type, to, url }: Telling) => void told.push(`${type} ${to.join()} ${url}`)),
)
const { call, database, door, endWaits } = await openTestDoor(
  [
    inquiries,
    configuration,
    console,
    customers,
    records,
    distribution,
    playbooks,
    roles,
    website,
    workspaces,
    listener,
  ],
  { PLATFORM_ADMINS: 'una@example.com', PREVIEW_ACCOUNTS: 'ada@example.com, bea@example.com, cem@example.com' },
)
const mail = (name: string) => `${name}@example.com`
const write = (work: (c: Changing) => unknown) =>
  door.change({ account: 'ada', email: mail('ada') }, async c => work(c.systemIn('workspace') as never))
const ask = (person: string, name: string, input: object = {}) =>
  call(person, `POST /functions/${name}`, input, { 'idempotency-key': `key-${crypto.randomUUID()}` }).then(
    answer => answer.data ?? answer,
  )

// Una and Gil run the platform. Ada owns the workspace; Cem and Dan are admins there, but the CRM is not open to Dan yet. Bea only
// uses it.
beforeAll(async () => {
  await updateAccount(database, 'una', { email_verified: true })
  await updateAccount(database, 'gil', { role: 'STAFF', operator_role: 'sales' })
  for (const name of ['cem', 'dan']) await seedPerson(database, name)
  await write(async c => {
    await c.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
    for (const user_id of ['cem', 'dan']) {
      const admin = { role_id: 'workspace-admin', status: 'active', user_id, user_email: mail(user_id) } as const
      await c.create('WorkspaceMembership', { id: `member-${user_id}`, ...admin })
    }
    await c.create('CrmQueue', { id: 'help', name: 'Help', key: 'help', archived: false, timezone: 'UTC' })
    const linden = { kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
    await c.create('CrmCustomer', { id: 'linden', ...linden, owner_email: mail('ada') })
  })
})

const form = { name: 'Nil', company: 'Oak', email: 'nil@example.com', message: 'How much is it?' }
let inquiry: OriginalInquiry
const read = (): Promise<OriginalInquiry> => ask('gil', 'getOriginalInquiry', { inquiry_id: inquiry.id })
const assign = async (user_id: string, by = 'gil', { revision } = inquiry) =>
  ask(by, 'assignInquiry', { inquiry_id: inquiry.id, revision, workspace_id: 'workspace', user_id })
const intake = (person: string, kind: 'LEAD' | 'TICKET') =>
  ask(person, 'intakeInquiry', {
    inquiry_id: inquiry.id,
    kind,
    title: 'Prices',
    customer_id: 'linden',
    ...(kind === 'TICKET' && { queue_id: 'help' }),
  })
const hasIt = async (person: string) =>
  (await ask(person, 'getAssignedInquiries')).some(({ id }: { id: string }) => id === inquiry.id)

const idOf = ({ id }: { id: string }) => id

beforeEach(async () => {
  await door.change({ account: '', email: '' }, c =>
    c.systemIn('platform').create('ContactMessage', { ...form, team_size: '', status: 'received', admin_note: '' }),
  )
  inquiry = (await ask('gil', 'getOriginalInquiries', { place: 'UNASSIGNED' })).rows[0]
  await endWaits()
  told.length = 0
})

test('operators see whom they can ask, and of workspaces no more than their names', async () => {
  expect((await ask('gil', 'getInquiryWorkspaces', { text: 'exam' })).rows).toEqual([
    { id: 'workspace', name: 'Example' },
  ])
  const recipients = await ask('gil', 'getInquiryRecipients', { workspace_id: 'workspace' })
  expect(recipients.map(({ id }: { id: string }) => id).toSorted()).toEqual(['ada', 'cem'])
  for (const name of ['getOriginalInquiries', 'getInquiryWorkspaces'])
    expect(await ask('ada', name, { place: 'UNASSIGNED' })).toBe('403 OPERATORS_ONLY')
  expect(await assign('bea')).toBe('409 INQUIRY_RECIPIENT')
  expect(await assign('cem', 'ada')).toBe('403 OPERATORS_ONLY')
})

test('whoever gets an inquiry makes one lead or ticket of it, and then nobody can take it back', async () => {
  await assign('cem')
  await endWaits()
  expect(told).toEqual([`CRM_INQUIRY_ASSIGNED cem /CRM?section=discovery&inquiry=${inquiry.id}`])
  expect([await hasIt('cem'), await hasIt('ada')]).toEqual([true, false])
  const waiting = async (place: string) => (await ask('gil', 'getOriginalInquiries', { place })).rows.map(idOf)
  expect(await waiting('ASSIGNED')).toEqual([inquiry.id])
  expect(await waiting('UNASSIGNED')).not.toContain(inquiry.id)
  expect(await ask('bea', 'getAssignedInquiries')).toBe('403 FORBIDDEN')
  expect(await intake('ada', 'LEAD')).toBe('409 INQUIRY_LEFT')

  const made = await Promise.all([intake('cem', 'LEAD'), intake('cem', 'TICKET')])
  const records = made.filter(each => typeof each === 'object')
  expect([records.length, made.find(each => typeof each === 'string')]).toEqual([1, '409 INQUIRY_USED'])
  expect(records[0]).toMatchObject({ title: 'Prices', owner_email: mail('cem'), inquiry_id: inquiry.id })
  expect(await ask('cem', 'getInquiryOfRecord', { record_id: records[0].id })).toMatchObject(form)
  expect(await ask('bea', 'getInquiryOfRecord', { record_id: records[0].id })).toBe('404 NOT_FOUND')

  const { revision, route } = await read()
  expect([route?.isUsed, await hasIt('cem')]).toEqual([true, false])
  expect(await ask('una', 'revokeInquiry', { inquiry_id: inquiry.id, revision })).toBe('409 INQUIRY_USED')
})

test('of two operators who pass the same inquiry on at once, one is told to look again', async () => {
  const answers = await Promise.all([assign('ada'), assign('cem', 'una')])
  expect(answers.filter(each => each === '409 STALE')).toHaveLength(1)
})

test('an inquiry moves on to somebody else, and those who had it lose it and hear of that', async () => {
  await assign('cem')
  await assign('ada', 'gil', await read())
  expect([await hasIt('cem'), await hasIt('ada')]).toEqual([false, true])
  const { revision } = await read()
  expect(
    await ask('gil', 'assignInquiry', { inquiry_id: inquiry.id, revision, workspace_id: 'other', user_id: 'ada' }),
  ).toBe('409 INQUIRY_RECIPIENT')
  await ask('gil', 'revokeInquiry', { inquiry_id: inquiry.id, revision })
  await endWaits()
  expect(told.map(each => each.replace(/ \/.*/, '')).toSorted()).toEqual([
    'CRM_INQUIRY_ASSIGNED ada',
    'CRM_INQUIRY_ASSIGNED cem',
    'CRM_INQUIRY_REVOKED ada',
    'CRM_INQUIRY_REVOKED cem',
  ])
  expect((await read()).route).toBeNull()
  expect(await intake('ada', 'LEAD')).toBe('409 INQUIRY_LEFT')
})

test('whoever loses the CRM can no longer take an inquiry up, is not offered any more, and what waited for them is to be passed on afresh', async () => {
  await assign('cem')
  await write(c => c.update('WorkspaceMembership', 'member-cem', { role_id: 'workspace-user' }))
  const [first] = (await ask('gil', 'getOriginalInquiries', { place: 'UNASSIGNED' })).rows
  expect(first).toMatchObject({ id: inquiry.id, route: null })
  expect(await intake('cem', 'LEAD')).toBe('403 FORBIDDEN')
  expect((await ask('gil', 'getInquiryRecipients', { workspace_id: 'workspace' })).length).toBe(1)
  await write(c => c.update('WorkspaceMembership', 'member-cem', { role_id: 'workspace-admin' }))
})

test('lists hold the beginning of what strangers write, however long it is', async () => {
  const message = '<b>x</b>'.repeat(600)
  await call('nobody', 'POST /marketing/site/messages', { ...form, name: 'Long', message })
  const [listed] = (await ask('gil', 'getOriginalInquiries', { place: 'UNASSIGNED', text: 'Long' })).rows
  expect(listed.message).toHaveLength(200)
  expect((await ask('gil', 'getOriginalInquiry', { inquiry_id: listed.id })).message).toBe(message)
})
