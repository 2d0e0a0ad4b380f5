import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { beforeAll, expect, test } from 'vitest'
import type { Draft } from '#common/core/records.ts'
import type { FieldAccess } from '#common/crm/governance/fieldAccess.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Feature } from '#server/core/feature.ts'
import { addressOf, storeFile } from '#server/core/files/files.ts'
import { isOpenedBy } from '#server/core/files/namedFiles.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

// Ada keeps the role of Bea from some fields of the CRM.

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, database, door, folder } = await openTestDoor(features)

let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return typeof answer === 'string' ? answer : answer.data
}

const none: FieldAccess = { read: false, write: false, export: false }
const locked: FieldAccess = { read: true, write: false, export: true }
const role_id = 'workspace-user'
const limit = (fields: Record<string, FieldAccess>) => ask('ada', 'saveFieldPolicy', { role_id, fields })

let deal: Record<string, string>
let customer_id: string
let stages: { id: string }[]
beforeAll(async () => {
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] }),
  )
  ;({ stages } = await ask('ada', 'configurePipeline', {
    name: 'Sales',
    stages: [
      { key: 'new', name: 'New', category: 'OPEN', probability: 10 },
      { key: 'won', name: 'Won', category: 'WON', probability: 100 },
    ],
  }))
  ;({ id: customer_id } = await ask('ada', 'saveCustomer', {
    kind: 'COMPANY',
    name: 'Linden',
    contact_points: [{ kind: 'EMAIL', value: 'linden@example.com' }],
  }))
  const [first] = stages
  const typed = { kind: 'DEAL', title: 'Roof', customer_id, stage_id: first!.id }
  deal = await ask('bea', 'saveRecord', { ...typed, amount: '4711250', currency: 'EUR', expected_close: '2026-03-10' })
})

const countDeals = () => ask('bea', 'countRecords', { kind: 'DEAL', filters: {}, today: '2026-04-01' })

test('what a role does not see is missing in lists, sums and figures, and there again later', async () => {
  const look = async () =>
    JSON.stringify([await countDeals(), await ask('bea', 'getMyCrmFigures', { today: '2026-04-01' })])
  expect(await look()).toMatch('4711250')
  const days = { startsOn: '2026-03-01', endsOn: '2026-03-31', timezone: 'UTC' }
  const unit = { currency: 'EUR', amountUnit: 'EUR' }
  const share = { label: 'Spring', credited_email: 'bea@example.com', ratePercent: '5', basis: 'OBSERVED_COLLECTED' }
  const { id: rule_id } = await ask('ada', 'saveCommissionRule', { ...share, ...unit, ...days, reviewed: true })
  const { digest } = await ask('ada', 'previewCommission', { rule_id })
  await ask('ada', 'saveProposal', { rule_id, digest, reviewed: true })
  const proposed = async () => JSON.stringify(await call('bea', 'GET /entities/CrmCommissionProposal'))
  expect(await proposed()).toMatch('proposalTotal')
  await limit({ amount: none, expected_close: none, contact_points: none })
  expect(await call('bea', 'GET /entities/CrmRecord')).toMatchObject([{ title: 'Roof' }])
  expect(await look()).not.toMatch(/\b4711250|EUR/)
  expect(await proposed()).not.toMatch('proposalTotal')
  expect(await countDeals()).toMatchObject({ all: 1, mine: 1, groups: [{ count: 1, sums: [] }] })
  expect(JSON.stringify(await call('bea', 'GET /entities/CrmCustomer'))).not.toMatch('linden@')
  const widget = { entity: 'DEAL', metric: { type: 'SUM' }, currency: 'EUR' }
  expect(await ask('bea', 'runAnalytics', { query_json: widget, timeZone: 'UTC' })).toBe('403 FIELD_HIDDEN')
  // Nobody who looks for a number finds out whose it is.
  expect(await call('bea', 'POST /entities/CrmCustomer/filter', { text: 'linden@example' })).toEqual([])
  // Nor by guesses, and nobody empties what they do not see.
  const guess = (amount: string) => ask('bea', 'saveRecord', { record_id: deal.id, amount })
  expect([await guess('4711250'), await guess('4711251')]).toEqual(['403 FIELD_LOCKED', '403 FIELD_LOCKED'])
  const { id: own } = await ask('bea', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points: [] })
  expect(await ask('bea', 'saveCustomer', { customer_id: own, contact_points: [] })).toBe('403 FIELD_LOCKED')
  // The screens of roles save what a role allows, and know nothing of fields.
  const { name, preset, permissions } = await call('ada', `GET /entities/Role/${role_id}`)
  const asStored = Object.fromEntries(permissions.map((key: string) => [key, true]))
  await ask('ada', 'saveRole', { role_id, name, preset, color: '#112233', permissions: asStored, is_default: true })
  expect(await look()).not.toMatch('4711250')
  const open: FieldAccess = { read: true, write: true, export: true }
  await limit({ amount: open, expected_close: open, contact_points: open })
  expect(await look()).toMatch('4711250')
})

test('numbers and addresses are not in chats, texts and inquiries either for a role that does not see them', async () => {
  const phone = '+48601234567'
  const record_id = deal.id!
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    const message = {
      name: 'Sara',
      company: '',
      email: 'sara@example.com',
      message: 'Hello',
      team_size: '',
      admin_note: '',
    }
    const { id: inquiry_id } = await c.systemIn(PLATFORM).create('ContactMessage', { ...message, status: 'resolved' })
    await inside.update('CrmRecord', record_id, { inquiry_id })
    await inside.create('CrmConversation', {
      id: 'of-sara',
      channel: 'SMS',
      label: 'Sara',
      record_id,
      contact: phone,
      phone,
    })
    await inside.create('CrmConsent', {
      customer_id,
      contact_key: phone,
      channel: 'SMS',
      purpose: 'SERVICE',
      status: 'OPTED_OUT',
      evidence: 'By phone',
      opted_out_at: new Date().toISOString(),
    })
  })
  const look = async () =>
    JSON.stringify([
      await call('bea', 'GET /entities/CrmConversation/of-sara'),
      await ask('bea', 'universalSearch', { scope: 'account', query: '48601234567' }),
      await ask('bea', 'getInquiryOfRecord', { record_id }),
    ])
  await limit({ contact_points: { read: true, write: true, export: true } })
  expect(await look()).toMatch(/48601234567.*Sara.*sara@/)
  await limit({ contact_points: none })
  expect(await look()).not.toMatch(/48601234567|sara@/)
  expect(await ask('bea', 'universalSearch', { scope: 'account', query: '48601234567' })).toMatchObject({ results: [] })
  // Whoever does not see the number still writes to nobody who wants no messages there.
  const answer = { conversation_id: 'of-sara', body: 'Hello' }
  expect(await ask('bea', 'answerConversation', answer)).toBe('409 CRM_NOT_AGREED')
})

test('what customers do on their own page names no address of theirs, and why a number was taken out is hidden with it', async () => {
  const { id: queue_id } = await ask('ada', 'configureQueue', { name: 'Support', timezone: 'UTC' })
  const isOpen: FieldAccess = { read: true, write: true, export: true }
  await limit({ contact_points: isOpen })
  const email = 'una@example.com'
  const contact_points = [{ kind: 'EMAIL', value: email }]
  const una = await ask('bea', 'saveCustomer', { kind: 'PERSON', name: 'Una', contact_points })
  const rule = { queue_id, owner_email: 'bea@example.com', enabled: true, referrals: false }
  await ask('ada', 'savePortalIntake', { customer_id: una.id, ...rule })
  await door.change({ account: 'una', email }, ({ queries }) => updateAccount(queries, 'una', { email_verified: true }))
  const invited = await ask('bea', 'invitePortalCustomer', { customer_id: una.id, email, label: 'Una', hours: 24 })
  const place = { workspace_id: 'workspace' }
  const { principal_id } = await ask('una', 'joinPortal', { ...place, invite_id: invited.id })
  const asked = { ...place, principal_id, title: 'Lamp', body: 'It is dark.' }
  const { id: case_id } = await ask('una', 'openPortalCase', asked)
  await ask('una', 'replyToPortalCase', { ...place, principal_id, case_id, body: 'Still.' })
  const evidence = `It was never ${email}`
  await ask('bea', 'saveCustomer', { customer_id: una.id, contact_points: [], retirement_reason: evidence })

  const kinds = ['PortalPrincipal', 'CrmIdentityEvent', 'CrmConversation', 'CrmMessage', 'CrmRecord', 'CrmCustomer']
  const look = async () => {
    const answers = await Promise.all(kinds.map(kind => call('bea', `GET /entities/${kind}`)))
    return kinds.filter((_, at) => JSON.stringify(answers[at]).includes(email))
  }
  expect(await look()).toEqual(['PortalPrincipal', 'CrmIdentityEvent', 'CrmCustomer'])
  await limit({ contact_points: none })
  expect(await look()).toEqual([])
  await limit({ contact_points: isOpen })
})

test('a role changes only what it may, and everything else goes on', async () => {
  await limit({ amount: locked, title: locked, stage_id: locked, contact_points: locked })
  const save = (input: object) => ask('bea', 'saveRecord', { record_id: deal.id, ...input })
  expect(await save({ amount: '1' })).toBe('403 FIELD_LOCKED')
  expect(await save({ currency: 'USD' })).toBe('403 FIELD_LOCKED')
  expect(await save({ stage_id: stages[1]!.id })).toBe('403 FIELD_LOCKED')
  expect(await save({ amount: '4711250', title: 'Roof', close_reason: 'Later' })).toMatchObject({
    close_reason: 'Later',
  })
  const add = (input: object) =>
    ask('bea', 'saveRecord', { kind: 'DEAL', title: 'Door', customer_id, stage_id: stages[0]!.id, ...input })
  expect(await add({ amount: '5' })).toBe('403 FIELD_LOCKED')
  expect(await add({ stage_id: stages[1]!.id })).toBe('403 FIELD_LOCKED')
  expect(await add({})).toMatchObject({ title: 'Door', amount: '0' })
  const quote = { deal_id: deal.id, document: { currency: 'EUR', terms: '', validUntil: null, lines: [line] } }
  expect(await ask('bea', 'saveQuoteVersion', quote)).toBe('403 FIELD_LOCKED')
  const contact_points = [{ kind: 'EMAIL', value: 'door@example.com' }]
  expect(await ask('bea', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points })).toBe('403 FIELD_LOCKED')
  expect(await ask('ada', 'saveRecord', { record_id: deal.id, amount: '4711251' })).toMatchObject({ amount: '4711251' })
})
const line = { name: 'Tiles', unit: '', quantity: '1', unitPrice: '90', discountBps: 0, taxBps: 0 }

test('whoever manages forecasts is offered them as long as they see amounts', async () => {
  const allow = (permissions: string[]) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions }),
    )
  const isOffered = async () => (await ask('bea', 'getCrmAccess', {})).capabilities.forecasts
  await allow(['crm.access', 'crm.revenue'])
  await limit({ amount: locked })
  expect(await isOffered()).toBe(true)
  await limit({ amount: none })
  expect(await isOffered()).toBe(false)
  await allow(['crm.access'])
})

test('without amounts nobody opens a quotation', async () => {
  const document = { currency: 'EUR', terms: '', validUntil: null, lines: [line] }
  const { record_id } = await ask('ada', 'saveQuoteVersion', { title: 'Roof', customer_id, document })
  await ask('ada', 'shareRecord', { record_id, reader_emails: [], editor_emails: ['bea@example.com'] })
  const printed = { record_id, version: 1, template_name: 'Plain', template_version: 1, language: 'en' } as const
  const key = 'f'.repeat(64)
  const file = { file_url: addressOf(key), file_name: 'offer.pdf', status: 'DRAFT', title: 'Roof' } as const
  await writeFile(join(folder, 'files', key), '%PDF-1.7 for 90 EUR')
  let list_id = ''
  const { source_id, connectionId } = await door.change({ account: 'bea', email: 'bea@example.com' }, async c => {
    const pdf = { key, account: 'bea', name: file.file_name, type: 'application/pdf', size: 19, sha256: '' }
    await storeFile(c.queries, { ...pdf, isOpen: false })
    const inside = c.systemIn('workspace')
    const list = await inside.create('List', { name: 'Paper', space_id: 'studio' } as Draft<'List'>)
    const task = await inside.create('Task', { title: 'Offer', list_id: list.id, attachments: [file] })
    list_id = list.id
    await inside.create('CrmQuotePdf', { ...printed, ...file, task_id: task.id, total: '90', currency: 'EUR' })
    const usual = { name: 'Bea', address: 'bea@mail.test', kind: 'PERSONAL', provider: 'SERVER', revision: 1 } as const
    const senderVerifiedUntil = new Date(Date.now() + 86_400_000).toISOString()
    const mailbox = await inside.create('MailboxConnection', { ...usual, senderVerifiedUntil, allowedUserIds: ['bea'] })
    return { source_id: task.id, connectionId: mailbox.id }
  })
  const own = { record_id: deal.id }
  await ask('bea', 'linkResource', { ...own, source_entity: 'Task', source_id, linked: true })
  const { id: yard } = await call('bea', 'POST /workspaces', { name: 'Yard' })
  const draftId = `draft-${'0'.repeat(32)}`
  const recipients = [{ role: 'TO', address: 'una@example.com' }]
  const content = {
    subject: 'Offer',
    recipients,
    attachments: [{ ...file, id: 'a', file_type: 'application/pdf', size: 19 }],
  }
  const reviewMail = () => ask('bea', 'reviewEmailDraft', { draftId })
  const open = () => ask('bea', 'getQuoteOutput', { record_id, version: 1, language: 'en' })
  const openFile = (person: string) => call(person, `GET ${addressOf(key).replace('/api', '')}`)
  await limit({ amount: locked })
  expect(await open()).toHaveProperty('html')
  expect(await openFile('bea')).toContain('90 EUR')
  await ask('bea', 'saveEmailDraft', { draftId, connectionId, writer: draftId, turn: 1, content })
  expect(await reviewMail()).toMatchObject({ attachments: [{ file_name: 'offer.pdf' }] })
  await limit({ amount: none })
  expect(await open()).toBe('403 FIELD_HIDDEN')
  // Nor the file in its task, also if she has printed it herself.
  expect(await openFile('bea')).toBe('403 FIELD_HIDDEN')
  expect(await openFile('ada')).toContain('90 EUR')
  // Nor does she hand on what she may not open.
  const copy = taskEdit({ title: 'Copy', list_id, attachments: [file] }, 'create')
  expect(await call('bea', 'POST /tasks/copy/edits', copy)).toHaveProperty('task')
  expect(await isOpenedBy(database, 'copy', key)).toBe(false)
  expect(await ask('ada', 'portalFileChoices', own)).toMatchObject([{ file_key: key }])
  expect(await ask('bea', 'portalFileChoices', own)).toEqual([])
  for (const workspace_id of ['workspace', yard]) {
    const { id: parent_id } = await ask('bea', 'createLibrary', { workspace_id, name: 'Papers' })
    const put = { workspace_id, parent_id, file_url: file.file_url }
    expect(await ask('bea', 'addLibraryFile', put)).toBe('403 FIELD_HIDDEN')
  }
  expect(await reviewMail()).toBe('409 EMAIL_ATTACHMENT_HIDDEN')
  const versions = await call('bea', 'GET /entities/CrmQuoteVersion')
  expect(versions).toMatchObject([{ version: 1 }])
  const pdfs = await call('bea', 'GET /entities/CrmQuotePdf')
  expect(pdfs).toMatchObject([{ title: 'Roof' }])
  expect(JSON.stringify([versions, pdfs])).not.toMatch(/"(total|unitPrice|file_url)"/)
})

test('what a role may not export goes into no file', async () => {
  const pack = () => ask('bea', 'prepareOfflinePack', { record_ids: [deal.id], reviewed: true })
  await limit({ title: { read: true, write: true, export: false } })
  expect(await pack()).toBe('403 EXPORT_CLOSED')
  await limit({ title: { read: true, write: true, export: true } })
  expect(await pack()).toHaveProperty('id')
})

test('only who manages roles decides this, and never hides what lists are made of', async () => {
  expect(await ask('bea', 'saveFieldPolicy', { role_id, fields: { amount: locked } })).toBe('403 FORBIDDEN')
  expect(await limit({ stage_id: none })).toBe('400 WRONG_INPUT')
  expect(await limit({ salary: locked })).toBe('400 WRONG_INPUT')
})
