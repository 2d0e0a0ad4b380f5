import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createTransport, type SendMailOptions } from 'nodemailer'
import { afterAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { Feature } from '#server/core/feature.ts'
import { findAuthors } from '#server/email/inbound/queries.ts'
import { makeSigningKey } from '#server/email/shared/signingKey.ts'
import { openTestDoor } from '#tests/door.ts'
import { startMailHost } from '#tests/mailHost.ts'
import { startNameServer } from '#tests/nameServer.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  [
    './{chat,comments,email,interactions,notifications,roles,spaces,tasks,workflows,workspaces}/feature.ts',
    './email/{domains,hosting,inbound}/feature.ts',
  ],
  { import: 'default', eager: true },
)

const names = await startNameServer(mkdtempSync(join(tmpdir(), 'ririda-names-')))
afterAll(() => void names.stop())
names.publish('example.com TXT v=spf1 ip4:127.0.0.1 -all')
names.publish('_dmarc.example.com TXT v=DMARC1; p=reject')
const host = await startMailHost(names.settings)
afterAll(() => host.stop())
const { HOSTED_MAIL } = host.hosting(['ririda.test'])
const { call, door } = await openTestDoor(Object.values(features), { ...host.settings, ...names.settings, HOSTED_MAIL })
await door.ready()
const ask = async (person: string, name: string, input: object = {}) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}

const { port } = JSON.parse(HOSTED_MAIL)
/** As the mail server of somebody hands it over. It answers what their person reads if it is refused. */
async function send(to: string, from: string, mail: SendMailOptions) {
  const server = createTransport({ host: '127.0.0.1', port, ignoreTLS: true })
  try {
    await server.sendMail({ from, to, envelope: { from, to }, ...mail })
    return 'taken'
  } catch (error) {
    return (error as { response: string }).response
  } finally {
    server.close()
  }
}

test('a mail to a channel stands there as a message of its sender, with its files', async () => {
  const created = { workspace_id: 'workspace', type: 'GROUP', name: 'Harbour', isPrivate: false }
  const { channel } = await ask('ada', 'createChatChannel', created)
  const asked = { channelId: channel.id }
  const { address } = await ask('ada', 'getChatInboundAddress', asked)
  expect(address).toMatch(/^channel-[0-9a-f]{30}@ririda\.test$/)
  expect((await ask('bea', 'getChatInboundAddress', asked)).address).toBe(address)

  const photo = { filename: 'pier.txt', content: 'a photo' }
  const mail = {
    subject: 'Pier 3',
    text: 'As promised.\n\n> Where is it?',
    attachments: [photo],
    messageId: '<1@example.com>',
  }
  expect(await send(address, 'bea@example.com', mail)).toBe('taken')
  const messages = (await call(
    'ada',
    `GET /entities/ChatMessage?channel_id=${channel.id}`,
  )) as RecordOf<'ChatMessage'>[]
  expect(messages).toMatchObject([
    { sender_id: 'bea@example.com', body_rich: '**Pier 3**\nAs promised.', attachments: [{ file_name: 'pier.txt' }] },
  ])

  expect(await send(address, 'una@example.com', mail)).toContain('You can not write here')
  expect(await send(address, 'bea@example.com', { ...mail, headers: { 'Auto-Submitted': 'auto-replied' } })).toContain(
    'Automatic',
  )
  expect(await send(address, 'cem@mail.example', mail)).toContain('DMARC')
  expect(await send(address.replace('channel-', 'channel-0'), 'bea@example.com', mail)).toContain('nobody')
})

test('a mail to a task becomes a comment of whoever may comment there', async () => {
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Quay', space_id: 'studio' })
  const id = crypto.randomUUID()
  await call('ada', `POST /tasks/${id}/edits`, taskEdit({ title: 'Paint the pier', list_id }, 'create'))
  const { task_number } = (await call('ada', `GET /entities/Task/${id}`)) as RecordOf<'Task'>
  expect(await ask('ada', 'getTaskInboundAddress', { task_id: id })).toEqual({
    address: `task-${task_number}@ririda.test`,
  })
  expect(
    await send(`task-${task_number}@ririda.test`, 'ada@example.com', { subject: 'Paint the pier', text: 'Blue.' }),
  ).toBe('taken')
  expect(await send(`task-${id}@ririda.test`, 'ada@example.com', { subject: 'Re: Paint', text: 'Or green.' })).toBe(
    'taken',
  )
  const comments = (await call('ada', `GET /entities/Comment?task_id=${id}&sort=created_date`)) as RecordOf<'Comment'>[]
  expect(comments.map(({ body_rich }) => body_rich)).toEqual(['Blue.', 'Or green.'])
  expect(await send(`task-${task_number}@ririda.test`, 'una@example.com', { text: 'Red.' })).toContain(
    'You can not write here',
  )
})

test('nobody speaks for others with a mail that they have got from them', async () => {
  const { signing, privateKey } = await makeSigningKey()
  names.publish(`ririda._domainkey.example.com TXT v=DKIM1; k=rsa; p=${signing.publicKey}`)
  const dkim = { domainName: 'example.com', keySelector: signing.selector, privateKey }
  const id = crypto.randomUUID()
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Lock', space_id: 'studio' })
  await call('ada', `POST /tasks/${id}/edits`, taskEdit({ title: 'Open the lock', list_id }, 'create'))
  const address = `task-${id}@ririda.test`
  const write = async (to: string) => {
    const mail = { from: 'ada@example.com', to, subject: 'Yes', text: 'I agree.', dkim }
    const { message } = await createTransport({ streamTransport: true, buffer: true, newline: 'windows' }).sendMail(
      mail,
    )
    return (message as Buffer).toString()
  }
  const sendOn = (raw: string) => send(address, 'eve@evil.test', { raw })

  const letter = await write('eve@evil.test')
  expect(await sendOn(letter)).toContain('somebody else')
  expect(await sendOn(`To: ${address}\r\n${letter}`)).toContain('somebody else')
  const comment = await write(address)
  expect(await sendOn(comment)).toBe('taken')
  expect(await sendOn(`X-Again: yes\r\n${comment}`)).toBe('taken')
  expect(await call('ada', `GET /entities/Comment?task_id=${id}`)).toHaveLength(1)
})

test('whoever has lost a domain is nobody there any more', async () => {
  const find = (ownership: 'VERIFIED' | 'UNVERIFIED') =>
    door.change({ account: '', email: '' }, async c => {
      await c.systemIn('workspace').update('HostedDomain', 'ivy', { ownership })
      return findAuthors(c.queries, 'ada@ivy.test')
    })
  await door.change({ account: '', email: '' }, async c => {
    const inside = c.systemIn('workspace')
    const heldUntil = '2100-01-01T00:00:00.000Z'
    const domain = {
      name: 'ivy.test',
      state: 'ACTIVE',
      ownership: 'VERIFIED',
      challenge: '',
      heldUntil,
      revision: 1,
    } as const
    await inside.create('HostedDomain', { id: 'ivy', ...domain })
    await inside.create('MailboxConnection', {
      name: 'Ada',
      address: 'ada@ivy.test',
      provider: 'HOSTED',
      kind: 'PERSONAL',
      revision: 1,
      allowedUserIds: ['ada'],
      senderVerifiedUntil: heldUntil,
    })
  })
  expect([await find('VERIFIED'), await find('UNVERIFIED')]).toEqual([['ada'], []])
})
