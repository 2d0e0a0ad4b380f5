import { createDecipheriv, createECDH, hkdfSync } from 'node:crypto'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { afterAll, expect, test, vi } from 'vitest'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import { endSessions } from '#server/core/accounts/sessions.ts'
import type { Feature } from '#server/core/feature.ts'
import { readAnswers } from '#server/core/outside/providerAnswers.ts'
import { findPushEndpoints, savePushSubscription } from '#server/core/outside/push.ts'
import { pushServices } from '#server/notifications/deliverPush.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'

vi.spyOn(pushServices, 'ask').mockImplementation(fetch as typeof pushServices.ask)
afterAll(() => vi.restoreAllMocks())

const features = import.meta.glob<Feature>(['../**/feature.ts', '!../core/*'], { import: 'default', eager: true })
const { call, database, door, folder } = await openTestDoor(Object.values(features), { PHONE_PUSH: 'files' })

/** A push service, which hands each message to `received` and answers `status`. */
const received: { path: string; body: Buffer; authorization?: string; ttl: number }[] = []
let status = 201
const service = createServer(async (request, response) => {
  const { url: path = '', headers } = request
  received.push({ path, body: await buffer(request), authorization: headers.authorization, ttl: Number(headers.ttl) })
  response.writeHead(status).end()
})
await once(service.listen(0, '127.0.0.1'), 'listening')
afterAll(() => service.close())
const { port } = service.address() as { port: number }

/** A browser's side of the encryption. */
function createReader() {
  const pair = createECDH('prime256v1')
  const own = pair.generateKeys()
  const auth = Buffer.alloc(16, 7)
  return {
    keys: { p256dh: own.toString('base64url'), auth: auth.toString('base64url') },
    open(body: Buffer) {
      const [salt, sender, sealed] = [body.subarray(0, 16), body.subarray(21, 86), body.subarray(86)]
      const derive = (secret: Uint8Array, by: Uint8Array, info: string | Buffer, length: number) =>
        Buffer.from(hkdfSync('sha256', secret, by, info, length))
      const info = Buffer.concat([Buffer.from('WebPush: info\0'), own, sender])
      const secret = derive(pair.computeSecret(sender), auth, info, 32)
      const key = derive(secret, salt, 'Content-Encoding: aes128gcm\0', 16)
      const cipher = createDecipheriv('aes-128-gcm', key, derive(secret, salt, 'Content-Encoding: nonce\0', 12))
      cipher.setAuthTag(sealed.subarray(-16))
      const text = Buffer.concat([cipher.update(sealed.subarray(0, -16)), cipher.final()]).toString()
      return JSON.parse(text.slice(0, text.lastIndexOf('\u0002')))
    },
  }
}

const reader = createReader()
const subscribe = (token: string, path: string, device = path) =>
  savePushSubscription(database, token, {
    subscription: { endpoint: `http://127.0.0.1:${port}/${path}`, keys: reader.keys },
    device,
    language: 'en',
  })
const tryOut = (person: string, deviceId?: string) =>
  call(person, 'POST /notifications/test', { channel: 'push', language: 'fa', deviceId })

test('a message reaches the browsers of the person alone, who can read it', async () => {
  await subscribe('ada', 'desk')
  await subscribe('bea', 'phone')
  expect(await tryOut('ada', 'elsewhere')).toBe('400 NO_DEVICE')
  expect(await tryOut('ada')).toEqual({ ok: true })
  await expect.poll(() => received).toHaveLength(1)
  const { path, body, authorization } = received[0]!
  const { publicKey } = (await call('ada', 'POST /functions/getWebPushPublicKey', {})).data
  expect([path, authorization?.endsWith(`k=${publicKey}`)]).toEqual(['/desk', true])
  expect(reader.open(body)).toMatchObject({ title: 'Ririda', body: 'اعلان‌ها اینجا به شما می‌رسند.' })
})

test('a chat message rings on the devices of those who have not read so far', async () => {
  const channel = { workspace_id: 'workspace', type: 'GROUP', name: 'Garden', isPrivate: false }
  const { id } = (await call('bea', 'POST /functions/createChatChannel', channel)).data.channel
  const write = (bodyRich: string) =>
    call('bea', 'POST /functions/sendChatMessage', { channelId: id, client_request_id: bodyRich, bodyRich })
  await write('Good morning')
  await call('ada', 'POST /functions/saveChatConversationPreference', { channelId: id, read: true })
  const tell = (number: number) =>
    door.change({ account: 'bea', email: 'bea@example.com' }, c =>
      c.start(notify, {
        to: ['ada'],
        event: 'chat',
        type: 'CHAT',
        title: 'Bea',
        message: `Number ${number}`,
        url: '/Chat',
        channel: id,
        number,
      }),
    )
  await tell(1)
  await tell(2)
  const rung = () => received.map(({ body }) => reader.open(body).body).filter(text => text.startsWith('Number'))
  await expect.poll(rung).toEqual(['Number 2'])
})

test('a call is told of while it rings, with buttons in the language of the person, and never later', async () => {
  await database.transaction(queries => updateAccount(queries, 'bea', { language_preference: 'tr' }))
  const ring = (call: string, ringsUntil: number) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.start(notify, {
        to: ['bea'],
        event: 'calls',
        type: 'INCOMING_CALL',
        title: call,
        message: '',
        url: '/Chat',
        call,
        ringsUntil,
      }),
    )
  await ring('Too late', Date.now() - 1)
  await ring('Ada', Date.now() + 25_000)
  const told = () =>
    received.filter(({ path }) => path === '/phone').map(({ body, ttl }) => ({ ...reader.open(body), ttl }))
  await expect.poll(told).toHaveLength(1)
  const [{ title, actions, ringsFor, ttl }] = told() as [Record<string, unknown> & { ringsFor: number; ttl: number }]
  expect([title, actions]).toMatchObject(['Ada', [{ title: 'Aramayı aç' }, { title: 'Kapat' }]])
  expect([ringsFor > 0, ringsFor <= 25_000, ttl <= 25]).toEqual([true, true, true])
})

test('a reply rings on the devices of those who have not read their thread so far', async () => {
  const channel = { workspace_id: 'workspace', type: 'GROUP', name: 'Shed', isPrivate: false }
  const { id: channelId } = (await call('bea', 'POST /functions/createChatChannel', channel)).data.channel
  const write = async (person: string, bodyRich: string, more = {}) => {
    const input = { channelId, client_request_id: bodyRich, bodyRich, ...more }
    return (await call(person, 'POST /functions/sendChatMessage', input)).data.message
  }
  const { id: root_message_id } = await write('ada', 'Where is the key?')
  const parentMessageId = root_message_id
  const replies = () => received.map(({ body }) => reader.open(body)).filter(({ body }) => body.startsWith('Reply'))
  await write('bea', 'Reply 1', { parentMessageId })
  await expect.poll(replies).toMatchObject([{ channelId: root_message_id }])
  const second = await write('bea', 'Reply 2', { parentMessageId, silent: true })
  const read = { source_type: 'chat', root_message_id, lastReadMessageId: second.id }
  await call('ada', 'POST /functions/markReplyThreadRead', read)
  // As if she had read them within the moment that people have to see them in the application.
  await door.change({ account: 'bea', email: 'bea@example.com' }, c =>
    c.start(notify, {
      to: ['ada'],
      event: 'chat',
      type: 'CHAT',
      title: 'Bea',
      message: 'Reply 2',
      url: '/Chat',
      channel: channelId,
      thread: root_message_id,
      number: second.number,
    }),
  )
  await write('bea', 'Reply 3', { parentMessageId })
  await expect.poll(() => replies().map(({ body }) => body)).toEqual(['Reply 1', 'Reply 3'])
})

test('what push services answer is counted for each notification', async () => {
  const tell = () =>
    door.change({ account: 'bea', email: 'bea@example.com' }, c =>
      c.start(notify, {
        to: ['ada'],
        event: 'security',
        type: 'NEWS',
        title: 'News',
        message: '',
        url: '/',
        group: 'news',
      }),
    )
  const answers = async () => {
    const items = await call('ada', 'GET /entities/InboxItem', undefined, { 'x-workspace-id': '' })
    const found = await readAnswers(
      database,
      items.map(({ id }: { id: string }) => id),
    )
    return found.filter(({ channel }) => channel === 'push')
  }
  await tell()
  await expect.poll(answers).toMatchObject([{ accepted: 1, rejected: 0 }])
  // By its entry in the inbox people get into the workspace that it is about.
  expect(reader.open(received.at(-1)!.body)).toMatchObject({ title: 'News', url: expect.stringMatching(/^\/n\/./) })
  status = 400
  await tell()
  await expect.poll(answers).toMatchObject([{ accepted: 1, rejected: 1 }])
})

test('a test says what the push service has answered', async () => {
  status = 400
  expect(await tryOut('bea')).toBe('409 PUSH_REFUSED')
  status = 503
  expect(await tryOut('bea')).toBe('409 PUSH_SILENT')
})

test('a browser that takes no more messages, or whose session has ended, is forgotten', async () => {
  status = 410
  await tryOut('bea')
  await expect.poll(() => tryOut('bea')).toBe('400 NO_DEVICE')
  await subscribe('ada', 'chat-host', 'desk')
  await subscribe('ada', 'desk') // the same device, at another host of the installation
  expect(await findPushEndpoints(database, 'ada')).toHaveLength(1)
  await subscribe('gil', 'desk') // Gil signs in at Ada's desk
  expect(await tryOut('ada')).toBe('400 NO_DEVICE')
  expect(await findPushEndpoints(database, 'gil')).toHaveLength(1)
  await database.transaction(queries => endSessions(queries, 'gil'))
  expect(await findPushEndpoints(database, 'gil')).toEqual([])
})

test.each([
  ['https://push.example.com/some', undefined],
  ['http://push.example.com/some', '400 WRONG_INPUT'],
  ['https://127.0.0.1/some', '400 WRONG_INPUT'],
  ['https://database/some', '400 WRONG_INPUT'],
])('a browser can be registered at %s: %s', async (endpoint, refusal) => {
  const subscription = { endpoint, keys: reader.keys }
  const answer = await call('una', 'POST /functions/registerPushSubscription', {
    subscription,
    deviceId: 'one',
    language: 'en',
  })
  expect(answer).toEqual(refusal ?? { data: { ok: true } })
})

test('a phone is told as long as somebody is signed in there', async () => {
  const phone = { transport: 'fcm', token: 'phone-of-una', deviceId: 'pocket' }
  expect(await call('una', 'POST /notifications/native/device', { ...phone, token: '../../etc' })).toBe(
    '400 WRONG_INPUT',
  )
  expect(await call('una', 'POST /notifications/native/device', phone)).toEqual({ ok: true, enabled: true })
  expect(await tryOut('una', 'pocket')).toEqual({ ok: true })
  expect((await readMail(folder, 'phone-of-una', 'phones')).text).toContain('"title": "Ririda"')
  await database.transaction(queries => endSessions(queries, 'una'))
  expect(await findPushEndpoints(database, 'una')).toEqual([])
})

test('an iPhone is told of calls where its own call screen hears of them, and of all else in the usual way', async () => {
  for (const transport of ['apns', 'apns-voip']) {
    const phone = { transport, token: `${transport}-of-bea`, deviceId: 'pocket' }
    expect(await call('bea', 'POST /notifications/native/device', phone)).toEqual({ ok: true, enabled: true })
  }
  const endpoints = async (isCall: boolean) => findPushEndpoints(database, 'bea', 'pocket', isCall)
  expect([await endpoints(true), await endpoints(false)]).toEqual([
    ['apns-voip:apns-voip-of-bea'],
    ['apns:apns-of-bea'],
  ])
})

test('the desktop application of Windows finds what it has to show, for its own person alone', async () => {
  const desktop = { transport: 'windows', token: 'desk-of-una', deviceId: 'desk-of-una' }
  expect(await call('ada', 'POST /notifications/native/device', desktop)).toMatchObject({ ok: true })
  await tryOut('ada', 'desk-of-una')
  const told = (person: string) => call(person, 'GET /entities/DesktopNotification')
  await expect.poll(() => told('ada')).toMatchObject([{ device_id: 'desk-of-una', told: { title: 'Ririda' } }])
  expect(await told('bea')).toEqual([])
})
