import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { eraseProfiles } from '#server/crm/lifecycle/eraseProfiles.ts'
import { named, openTestDoor } from '#tests/door.ts'

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, door } = await openTestDoor(features)

const mail = (name: string) => `${name}@example.com`
await door.change({ account: 'ada', email: mail('ada') }, async outside => {
  const c = outside.systemIn('workspace', 'ada')
  await c.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  const customer = { kind: 'COMPANY' as const, contact_points: [], contact_keys: [], owner_email: mail('ada') }
  await c.create('CrmCustomer', { ...customer, id: 'linden', name: 'Linden' })
  await c.create('CrmCustomer', { ...customer, id: 'known', name: 'Birch', contact_keys: ['mara@birch.example'] })
  const joined = { customer_id: 'linden', invite_id: 'none', account_id: 'una', label: 'Linden', email: mail('una') }
  await c.create('PortalPrincipal', { id: 'of-una', ...joined })
})

test('a customer tells of others, who become leads of whoever takes that, ten a day', async () => {
  const place = { workspace_id: 'workspace', principal_id: 'of-una' }
  const ask = async (name: string, input: object) => {
    const headers = { 'idempotency-key': `key-${crypto.randomUUID()}`, 'x-workspace-id': '' }
    const answer = await call('una', `POST /functions/${name}`, { ...place, ...input }, headers)
    return typeof answer === 'string' ? answer : answer.data
  }
  const refer = (contact: string) => ask('proposeReferral', { name: 'Mara', contact, permission: true })
  expect(await refer('mara@birch.example')).toBe('403 CRM_REFERRALS_CLOSED')
  const intake = { customer_id: 'linden', queue_id: 'none', owner_email: mail('bea'), enabled: false, referrals: true }
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').create('PortalIntakePolicy', intake),
  )
  expect(await refer('nobody')).toMatch(/^400/)
  await refer('Mara@birch.example ')
  await refer('+49 151 55502046')
  expect(await ask('readPortalReferrals', {})).toMatchObject({
    enabled: true,
    items: [{ label: 'Mara', status: 'NEW' }, { label: 'Mara' }],
  })
  const leads = await call('bea', 'POST /entities/CrmRecord/filter', { query: { kind: 'LEAD' }, sort: 'created_date' })
  expect(leads).toMatchObject([
    { customer_id: 'known', owner_email: mail('bea'), source: 'Referred by Linden' },
    { owner_email: mail('bea') },
  ])
  const { consents = [], name } = await call('ada', `GET /entities/CrmCustomer/${leads[1].customer_id}`)
  expect({ consents, name }).toEqual({ consents: [], name: 'Mara' })

  // Whoever gets the lead in turn looks after whom it is about.
  const rule = { serviceCalendar: { mode: 'WORKSPACE' }, timezone: 'UTC', responseMinutes: null }
  await call('ada', 'POST /functions/saveLeadDistribution', { ...rule, user_emails: [mail('ada')] }, named('rule'))
  await refer('nils@oak.example')
  const [turn] = await call('ada', 'POST /entities/CrmRecord/filter', {
    query: { kind: 'LEAD' },
    sort: '-created_date',
  })
  const nils = await call('ada', `GET /entities/CrmCustomer/${turn.customer_id}`)
  expect([turn.owner_email, nils.owner_email]).toEqual([mail('ada'), mail('ada')])

  await door.change({ account: 'ada', email: mail('ada') }, async c => {
    const earlier = { record_id: leads[0].id, principal_id: 'of-una', customer_id: 'linden', name: 'Mara' }
    for (let at = 2; at < 10; at++) await c.systemIn('workspace').create('PortalReferral', earlier)
  })
  expect(await refer('one@more.example')).toBe('429 CRM_REFERRALS_FULL')
})

test('whoever they tell of goes to others when the colleague who had the customer leaves', async () => {
  await door.change({ account: 'ada', email: mail('ada') }, async outside => {
    const c = outside.systemIn('workspace')
    await c.update('CrmCustomer', 'linden', { owner_email: mail('bea') })
    const joined = { customer_id: 'linden', invite_id: 'none', account_id: 'gil', label: 'Linden', email: mail('gil') }
    await c.create('PortalPrincipal', { id: 'of-gil', ...joined })
  })
  const leaving = { workspace_id: 'workspace', membership_id: 'member-bea', action: 'remove' }
  await call('ada', 'POST /functions/manageMembership', leaving)
  const referral = { name: 'Nora', contact: 'nora@oak.example', permission: true }
  const place = { workspace_id: 'workspace', principal_id: 'of-gil' }
  await call('gil', 'POST /functions/proposeReferral', { ...place, ...referral }, named('nora'))
  const leads = await call('ada', 'POST /entities/CrmRecord/filter', { query: { title: 'Nora' } })
  expect(leads).toMatchObject([{ owner_email: mail('ada') }])
  await expect
    .poll(() => call('ada', 'GET /entities/InboxItem'))
    .toContainEqual(expect.objectContaining({ type: 'CRM_REFERRAL', quoted: { entity: 'CrmRecord', id: leads[0].id } }))
})

test('once a customer is erased, the leads that they have brought do not name them any more', async () => {
  await door.change({ account: 'ada', email: mail('ada') }, c => eraseProfiles(['linden'], c.as(systemOf('workspace'))))
  const leads = await call('ada', 'POST /entities/CrmRecord/filter', { query: { kind: 'LEAD' } })
  expect(new Set(leads.map(({ source }: { source: string }) => source))).toEqual(
    new Set(['Referred by Erased customer']),
  )
})
