import { hash } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { addressOf } from '#server/core/files/files.ts'
import mails from '#server/crm/messaging/mail/feature.ts'
import actions from '#server/email/actions/feature.ts'
import copies from '#server/email/copies/feature.ts'
import email from '#server/email/feature.ts'
import outgoing from '#server/email/outgoing/feature.ts'
import receiving from '#server/email/receiving/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { connectMailbox } from '#tests/connectMailbox.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { startMailHost } from '#tests/mailHost.ts'

const patient = { timeout: 50_000 }
const host = await startMailHost()
afterAll(() => host.stop())
const opened = await openTestDoor([email, receiving, actions, mails, outgoing, copies, workspaces], host.settings)
const { call } = opened
await call('ada', 'GET /entities/MailFolder')
const { id: connection_id } = await connectMailbox({ ...opened, host }, 'team@mail.test', ['ada', 'bea'])
const list = (kind: string) => call('bea', `GET /entities/${kind}?connectionId=${connection_id}`)
const ask = async (name: string, input: object, person = 'ada') => {
  const answer = await call(person, `POST /functions/${name}`, input, named(crypto.randomUUID()))
  return typeof answer === 'string' ? answer : answer.data
}
const folderOf = async (path: string) =>
  ((await list('MailFolder')) as RecordOf<'MailFolder'>[]).find(each => each.path === path)?.id

/** Opens a folder as another mail program does. */
async function elsewhere<Result>(work: (imap: Awaited<ReturnType<typeof host.open>>) => Promise<Result>) {
  const imap = await host.open('team@mail.test')
  const result = await work(imap)
  await imap.logout()
  return result
}
const bytesIn = (path: string) =>
  elsewhere(async imap => {
    await imap.mailboxOpen(path)
    const found: string[] = []
    for await (const { source } of imap.fetch('1:*', { source: true })) found.push(source!.toString())
    return found
  })

const raw =
  'From: team@mail.test\r\nTo: ben@mail.test\r\nMessage-ID: <1@mail.test>\r\nSubject: Pier 3\r\n\r\nAt six.\r\n'
const key = hash('sha256', raw)
mkdirSync(join(opened.folder, 'files'), { recursive: true })
writeFileSync(join(opened.folder, 'files', key), raw)
const { id: outgoing_id } = await opened.door.change({ account: 'ada', email: 'ada@example.com' }, c =>
  c.systemIn('workspace').create('OutgoingEmail', {
    connectionId: connection_id,
    contextKind: 'MAILBOX',
    formatVersion: 3,
    state: 'ACCEPTED',
    subject: 'Pier 3',
    fromAddress: 'team@mail.test',
    recipients: [{ role: 'TO', address: 'ben@mail.test' }],
    attachments: [],
    delivery: { mode: 'NOW' },
    notBefore: '2026-01-05T08:00:00.000Z',
    messageId: '<1@mail.test>',
    file: addressOf(key),
  }),
)
const copiesNow = async () => {
  const { copies = [] } = (await call('bea', `GET /entities/OutgoingEmail/${outgoing_id}`)) as RecordOf<'OutgoingEmail'>
  return copies
}

test('a sent mail lies in a folder of the mail server, once, and is found again wherever that goes', async () => {
  await expect.poll(() => folderOf('Sent'), patient).toBeTruthy()
  const sent = await folderOf('Sent')
  expect(await ask('copySentMail', { outgoing_id, folder_id: sent })).toMatchObject({ outcome: 'ACKNOWLEDGED' })
  expect(await ask('copySentMail', { outgoing_id, folder_id: sent })).toBe('409 EMAIL_COPY_EXISTS')
  expect(await bytesIn('Sent')).toEqual([raw])
  expect(await copiesNow()).toMatchObject([{ path: 'Sent', presence: 'PRESENT', seen: true }])

  const copy = async (path: string) => ({
    outgoing_id,
    location_id: (await copiesNow()).find(each => each.path === path)!.id,
  })
  const folder_id = await folderOf('Archive')
  await ask('operateSubmittedLocation', { ...(await copy('Sent')), kind: 'COPY_SUBMITTED', folder_id })
  await ask('operateSubmittedLocation', { ...(await copy('Archive')), kind: 'SET_SUBMITTED_SEEN', seen: false })
  expect(await copiesNow()).toMatchObject([
    { path: 'Sent', seen: true },
    { path: 'Archive', seen: false },
  ])
  expect(await bytesIn('Archive')).toEqual([raw])

  // Another program renames the folder, and deletes the copy in the first one.
  await elsewhere(imap => imap.mailboxRename('Archive', 'Old'))
  await elsewhere(async imap => {
    await imap.mailboxOpen('Sent')
    await imap.messageDelete('1:*')
  })
  expect(await ask('checkSubmittedLocation', await copy('Archive'))).toMatchObject({ location: { path: 'Old' } })
  expect(await ask('checkSubmittedLocation', await copy('Sent'))).toEqual({ location: null })
  expect(await copiesNow()).toMatchObject([{ path: 'Old', presence: 'PRESENT' }])
})

test('what somebody else has put there under the same name is not taken for it', async () => {
  await host.deliver('team@mail.test', raw.replace('six', 'ten'), { folder: 'Trash' })
  const folder_id = await folderOf('Trash')
  await ask('copySentMail', { outgoing_id, folder_id })
  expect((await copiesNow()).find(({ path }) => path === 'Trash')).toMatchObject({ uid: 2, presence: 'PRESENT' })
  expect(await ask('copySentMail', { outgoing_id, folder_id }, 'gil')).toBe('404 NOT_FOUND')
})
