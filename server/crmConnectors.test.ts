import { expect, test } from 'vitest'
import type { Connector } from '#common/crm/connectors/connectors.ts'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  [
    './{email,email/outgoing,usage,workspaces}/feature.ts',
    './crm/{accounting,accounting/invoices,connectors,customers,messaging/{conversations,panels,phonebooks},operations,records}/feature.ts',
  ],
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))

const connected = { status: 'CONNECTED', providerInstance: 'x', legalEntityNamespace: 'x', sourceGeneration: 1 }
const rights = { provider: 'SERVER', revision: 1, allowedUserIds: ['ada'] }
const own = { owner_email: 'ada@example.com', customer_id: 'linden' }
await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
  const inside = c.systemIn('workspace', 'ada')
  const add = (kind: string, fields: object, created?: string) =>
    inside.create(kind as 'CrmRecord', fields as never, created ? { created } : undefined)
  await add('CrmCustomer', {
    id: 'linden',
    kind: 'COMPANY',
    name: 'Linden',
    contact_points: [],
    contact_keys: [],
    ...own,
  })
  await add('CrmRecord', { id: 'deal', kind: 'DEAL', title: 'Roof', status: 'OPEN', ...own })
  await add('CrmAccountingConnection', {
    id: 'books',
    name: 'Books',
    mode: 'ODOO18',
    disconnected: false,
    access: [],
    ...connected,
  })
  const draft = {
    connection_id: 'books',
    record_id: 'deal',
    quoteVersionId: 'any',
    binding_id: 'any',
    journalId: null,
    journalName: '',
    currency: 'EUR',
    lines: [],
    total: '5',
  }
  for (const state of ['QUEUED', 'CONFIRMED'])
    await add('CrmInvoiceOperation', { ...draft, state }, '2025-01-01T09:00:00.000Z')
  const sending = {
    provider: 'TWILIO',
    accountName: 'x',
    senderLines: [],
    verifiedAt: null,
    balance: null,
    noticeLine: null,
  }
  await add('SmsPanel', {
    id: 'panel',
    name: 'Texts',
    enabled: true,
    allowedSenderLines: [],
    team_id: null,
    ...own,
    ...sending,
    ...connected,
  })
  await add('CrmConversation', { id: 'chat', channel: 'SMS', label: 'Linden', channel_id: 'panel', record_id: 'deal' })
  await add('CrmMessage', { conversation_id: 'chat', authorship: 'STAFF', body: 'Hello', state: 'UNKNOWN' })
  await add('MailboxConnection', { id: 'mail', name: 'Sales', address: 'sales@example.com', kind: 'SHARED', ...rights })
  const receiving = { connectionId: 'mail', enabled: true, revision: 1, folders: [] }
  await add('MailboxReceiving', { ...receiving, state: 'PAUSED', code: 'EMAIL_REFUSED' })
})

test('what waits is never forgotten, a text leads to its record, and a mailbox that stands still says so', async () => {
  const { data } = await call('ada', 'POST /functions/listConnectors', {})
  const find = (id: string) => (data as Connector[]).find(each => each.id === id)!
  expect(find('books').queue).toEqual({
    states: [{ state: 'QUEUED', count: 1 }],
    oldestQueuedAt: '2025-01-01T09:00:00.000Z',
  })
  expect(find('panel').originals).toMatchObject([{ state: 'UNKNOWN', place: { section: 'deals', record: 'deal' } }])
  expect(find('mail')).toMatchObject({ receiveState: 'PAUSED', receiveCode: 'EMAIL_REFUSED' })
})
