import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { addressOf, storeFile } from '#server/core/files/files.ts'
import customers from '#server/crm/customers/feature.ts'
import links from '#server/crm/links/feature.ts'
import conversations from '#server/crm/messaging/conversations/feature.ts'
import messaging from '#server/crm/messaging/feature.ts'
import files from '#server/crm/offers/files/feature.ts'
import portal from '#server/crm/portal/feature.ts'
import records from '#server/crm/records/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = [customers, files, links, messaging, conversations, portal, records, spaces, tasks, workspaces]
const { call, database, door, folder } = await openTestDoor(features)

// Una and Gil have both joined for Linden. Una alone follows the ticket.
const mail = (name: string) => `${name}@example.com`
const file_key = 'cd'.repeat(32)
mkdirSync(join(folder, 'files'), { recursive: true })
writeFileSync(join(folder, 'files', file_key), 'The new invoice')
const stored = { key: file_key, account: 'ada', name: 'invoice.txt', type: 'text/plain', size: 15, sha256: file_key }
await storeFile(database, { ...stored, isOpen: false })
await storeFile(database, { ...stored, key: 'ef'.repeat(32), account: 'gil', name: 'secret.txt', isOpen: false })
await door.change({ account: 'ada', email: mail('ada') }, async outside => {
  const c = outside.systemIn('workspace', 'ada')
  const customer = { kind: 'COMPANY' as const, contact_points: [], contact_keys: [], owner_email: mail('ada') }
  await c.create('CrmCustomer', { ...customer, id: 'linden', name: 'Linden' })
  for (const account_id of ['una', 'gil']) {
    const joined = { customer_id: 'linden', invite_id: 'none', account_id, label: 'Linden', email: mail(account_id) }
    await c.create('PortalPrincipal', { id: `of-${account_id}`, ...joined })
  }
  const ticket = { kind: 'TICKET', status: 'OPEN', customer_id: 'linden', owner_email: mail('ada') } as const
  await c.create('CrmRecord', { ...ticket, id: 'ticket', title: 'Wrong address' })
  const share = { record_id: 'ticket', channel: 'PORTAL', can_reply: true, label: 'Invoice' } as const
  await c.create('CrmConversation', {
    ...share,
    id: 'share',
    principal_id: 'of-una',
    expires_at: '2099-01-01T00:00:00.000Z',
  })
  await c.create('List', { id: 'plans', name: 'Plans', space_id: 'studio' } as never)
  const attachments = [
    { id: 'a', file_url: addressOf(file_key), file_name: 'invoice.txt' },
    { id: 'b', file_url: addressOf('ef'.repeat(32)), file_name: 'Whose address somebody wrote down' },
  ]
  await c.create('Task', { id: 'paper', title: 'Papers', list_id: 'plans', attachments })
})

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, {
    'idempotency-key': `key-${crypto.randomUUID()}`,
    ...(['una', 'gil'].includes(person) && { 'x-workspace-id': '' }),
  })
  return typeof answer === 'string' ? answer : answer.data
}

test('who follows a ticket saves the file that was reviewed for them, until it is withdrawn or deleted', async () => {
  const asked = { conversation_id: 'share', task_id: 'paper', file_key, file_name: 'Invoice of November.txt' }
  expect(await ask('ada', 'reviewPortalResource', asked)).toBe('409 CRM_FILE_GONE') // its task is no part of the ticket
  await ask('ada', 'linkResource', { record_id: 'ticket', source_entity: 'Task', source_id: 'paper', linked: true })
  expect(await ask('ada', 'portalFileChoices', { record_id: 'ticket' })).toMatchObject([{ name: 'invoice.txt' }])
  const { review } = await ask('ada', 'reviewPortalResource', asked)
  expect(await ask('ada', 'sharePortalResource', { ...asked, file_name: 'Other.txt', review })).toBe('409 STALE')
  const { id: resource_id } = await ask('ada', 'sharePortalResource', { ...asked, review })

  const ofCase = (person: string) => ({ workspace_id: 'workspace', principal_id: `of-${person}`, case_id: 'share' })
  const list = (person = 'una') => ask(person, 'listPortalResources', ofCase(person))
  const save = async (person = 'una') => {
    const payload = { ...ofCase(person), resource_id }
    const headers = { authorization: `Bearer ${person}` }
    const { statusCode, body } = await door.inject({
      method: 'POST',
      url: '/api/crm/portal-resource',
      payload,
      headers,
    })
    return statusCode === 200 ? body : statusCode
  }
  expect(await list()).toEqual([{ id: resource_id, file_name: 'Invoice of November.txt', size: 15 }])
  expect(await save()).toBe('The new invoice')
  expect([await list('gil'), await save('gil')]).toEqual(['404 NOT_FOUND', 404])

  const change = (attachments: object[]) =>
    door.change({ account: 'ada', email: mail('ada') }, c =>
      c.systemIn('workspace', 'ada').update('Task', 'paper', { attachments }),
    )
  // Whoever has shared it reads so at the ticket.
  const findMissing = () => ask('ada', 'listMissingResources', { record_id: 'ticket' })
  expect(await findMissing()).toEqual([])
  await change([])
  expect([await list(), await save()]).toEqual([[], 404])
  expect(await findMissing()).toEqual([resource_id])
  await change([{ id: 'a', file_url: addressOf(file_key), file_name: 'invoice.txt' }])
  expect(await list()).toHaveLength(1)
  expect(await findMissing()).toEqual([])
  await ask('ada', 'revokePortalResource', { resource_id })
  expect([await list(), await save()]).toEqual([[], 404])
})
