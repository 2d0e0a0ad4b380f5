import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { io, type Socket } from 'socket.io-client'
import { afterAll, expect, onTestFinished, test, vi } from 'vitest'
import { z } from 'zod'
import type { BrowserMessages, Notice, ServerMessages, Watch } from '#common/core/live.ts'
import account from '#server/account/feature.ts'
import chat from '#server/chat/feature.ts'
import { endSessions, openSession } from '#server/core/accounts/sessions.ts'
import { openDatabase } from '#server/core/database/database.ts'
import { startPostgres } from '#server/core/database/postgres.ts'
import { type Door, openDoor } from '#server/core/door/door.ts'
import { feature } from '#server/core/feature.ts'
import { followEvents } from '#server/core/live/events.ts'
import { readSettings } from '#server/core/settings.ts'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import taskTypes from '#server/tasks/types/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { ageSession, seedPartner, seedPeople } from '#tests/people.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Errand: { title: string; list_id: string }
    Whisper: { text: string; member_emails: string[] }
    Bell: object
    Coin: { list_id: string }
  }
}
const examples = feature({}, f => {
  const errand = { title: z.string(), list_id: z.string() }
  f.record('Errand', { fields: errand, parent: 'List', read: 'VIEW', write: 'EDIT' })
  f.record('Whisper', {
    fields: { text: z.string(), member_emails: z.array(z.string()) },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'EDIT',
    people: ({ member_emails }) => member_emails,
  })
  f.record('Bell', { home: 'account', fields: {} })
  f.record('Coin', {
    fields: { list_id: z.string() },
    parent: 'List',
    read: 'VIEW',
    write: 'EDIT',
    permissions: { read: 'crm.access' },
  })
})

const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
const { url, stop } = await startPostgres(join(folder, 'database'))
const database = await openDatabase('', url)
await seedPeople(database)

/** Two server processes of one database. */
const doors: Door[] = []
for (const own of [database, await openDatabase('', url)]) {
  const door = openDoor(
    own,
    [account, chat, roles, taskTypes, workspaces, spaces, examples],
    readSettings({ DATA_DIR: join(folder, 'data') }),
  )
  await door.listen()
  doors.push(door)
}
afterAll(async () => {
  for (const door of doors) await door.close()
  await stop()
  rmSync(folder, { recursive: true })
})

async function call(person: string, request: string, payload: object = {}, mutationId = '') {
  const [method, path] = request.split(' ') as ['POST' | 'PATCH' | 'DELETE', string]
  const headers = { authorization: `Bearer ${person}`, 'x-workspace-id': 'workspace', 'x-mutation-id': mutationId }
  const { statusCode, body } = await doors[0]!.inject({ method, url: `/api${path}`, headers, payload })
  expect(body).toBe(statusCode < 300 ? body : '')
  return body && JSON.parse(body)
}
const addList = (name: string, fields: object = {}, mutationId = '') =>
  call('ada', 'POST /entities/List', { id: name, name, space_id: 'studio', ...fields }, mutationId)

/** A browser at the other process, and what it hears. */
async function watch(person: string, since?: Watch['since'], workspaceId = 'workspace') {
  const { port } = doors[1]!.server.address() as { port: number }
  const socket: Socket<ServerMessages, BrowserMessages> = io(`http://localhost:${port}`, { auth: { token: person } })
  onTestFinished(() => void socket.disconnect())
  const heard: string[] = []
  const notices: Notice[] = []
  let position = ''
  socket.on('entities:changed', (news, now) => {
    notices.push(...news)
    heard.push(...news.flatMap(({ action, id, others = [] }) => [id, ...others].map(each => `${each} ${action}`)))
    position = now
  })
  socket.on('access:changed', workspace => heard.push(`access to ${workspace} changed`))
  socket.on('disconnect', () => heard.push('the end'))
  const answer = await socket.emitWithAck('events:watch', { workspaceId, since })
  if (since === undefined) {
    // What was stored just before may still be told. What only this person hears comes after all that.
    const bell = await call(person, 'POST /entities/Bell')
    await vi.waitUntil(() => heard.includes(`${bell.id} created`), 30_000)
    await socket.emitWithAck('events:watch', { workspaceId })
    heard.length = notices.length = 0
  }
  position ||= answer.position!
  return { socket, heard, notices, answer, position: () => position }
}

test('who may read a record hears of it, and who no longer may hears only that it is gone', async () => {
  const [bea, gil] = [await watch('bea'), await watch('gil')]
  await addList('plans', {}, 'of-ada')
  await expect.poll(() => bea.heard).toEqual(['plans created'])
  expect(bea.notices[0]).toEqual({
    entity: 'List',
    action: 'created',
    id: 'plans',
    revision: expect.any(String),
    workspaceId: 'workspace',
    within: { folder_id: ['studio'] },
    mutationId: 'of-ada',
  })
  await call('ada', 'POST /functions/setListPrivacy', { list_id: 'plans', is_private: true })
  await expect.poll(() => bea.heard.slice(1)).toEqual(['plans deleted', 'access to workspace changed'])
  await call('ada', 'PATCH /entities/List/plans', { name: 'Secret plans' })
  await addList('notes')
  await expect.poll(() => bea.heard.slice(3)).toEqual(['notes created'])
  expect(gil.heard).toEqual([])

  const grant = { entity_type: 'List', entity_id: 'notes', principal_type: 'USER', principal_id: 'gil@example.com' }
  await call('ada', 'POST /entities/EntityAccess', { ...grant, access_level: 'VIEW' })
  await expect.poll(() => gil.heard).toContain('access to workspace changed')

  const { id } = await call('gil', 'POST /workspaces', { name: 'Garden' })
  await expect.poll(() => gil.heard).toContain(`access to ${id} changed`)
})

test('news name the list that something lies in and the one it has left, as far as people may know', async () => {
  await addList('open')
  await addList('closed', { is_private: true })
  const [ada, bea] = [await watch('ada'), await watch('bea')]
  await call('ada', 'POST /entities/Errand', { id: 'errand', title: 'Dig', list_id: 'open' })
  await call('ada', 'PATCH /entities/Errand/errand', { list_id: 'closed' })
  await call('ada', 'PATCH /entities/Errand/errand', { list_id: 'open' })
  const within = ({ notices }: typeof ada) => notices.map(notice => notice.within?.list_id)
  await expect.poll(() => within(ada)).toEqual([['open'], ['closed', 'open'], ['open', 'closed']])
  await expect.poll(() => within(bea)).toEqual([['open'], ['open'], ['open']])
  expect(bea.heard).toEqual(['errand created', 'errand deleted', 'errand updated'])
})

test('of something that is shared alone only those hear who now reach more or less', async () => {
  await addList('fair')
  await call('ada', 'POST /entities/Errand', { id: 'stall', title: 'Build', list_id: 'fair' })
  const [ada, bea, gil] = [await watch('ada'), await watch('bea'), await watch('gil')]
  const share = (person: string, access_level: string) =>
    call('ada', 'POST /entities/EntityAccess', {
      entity_type: 'Errand',
      entity_id: 'stall',
      principal_type: 'USER',
      principal_id: `${person}@example.com`,
      access_level,
    })
  await call('ada', 'POST /entities/Errand', { id: 'other', title: 'Paint', list_id: 'fair' })
  const ofStall = ({ heard }: typeof ada) => heard.filter(each => /stall|access/.test(each))
  await share('gil', 'VIEW')
  await expect.poll(() => ofStall(gil)).toEqual(['stall updated'])
  await share('bea', 'DENY')
  await expect.poll(() => ofStall(bea)).toEqual(['stall deleted'])
  expect(ofStall(gil)).toEqual(['stall updated'])
})

test('nobody hears of records for which they lack the permission', async () => {
  await addList('till')
  const [ada, bea] = [await watch('ada'), await watch('bea')]
  await call('ada', 'POST /entities/Coin', { id: 'penny', list_id: 'till' })
  await call('ada', 'POST /entities/Errand', { id: 'sweep', title: 'Sweep', list_id: 'till' })
  await expect.poll(() => bea.heard).toEqual(['sweep created'])
  expect(ada.heard).toEqual(['penny created', 'sweep created'])
})

test('people hear of what is theirs in whichever workspace they are, and nobody else does, not even the owner', async () => {
  const { id } = await call('gil', 'POST /workspaces', { name: 'Kitchen' })
  const [gil, ada] = [await watch('gil', undefined, id), await watch('ada')]
  const whisper = { id: 'hush', text: 'Hush', member_emails: ['gil@example.com'] }
  await call('bea', 'POST /entities/Whisper', whisper)
  await expect.poll(() => gil.heard).toEqual(['hush created'])
  await addList('loud')
  await expect.poll(() => ada.heard).toContain('loud created')
  expect([gil.heard, ada.heard]).toEqual([['hush created'], ['loud created']])
})

test('people of a partner hear in their own workspace what changes in what is shared with them, and nothing else', async () => {
  await seedPartner(database)
  await addList('joint', { is_private: true })
  const pia = await watch('pia', undefined, 'branch')
  const grant = { entity_type: 'List', entity_id: 'joint', principal_type: 'TEAM', principal_id: 'branch-people' }
  const { id } = await call('ada', 'POST /entities/EntityAccess', { ...grant, access_level: 'VIEW' })
  await expect.poll(() => pia.heard).toContain('access to branch changed')
  pia.heard.length = pia.notices.length = 0
  await addList('own')
  await call('ada', 'POST /entities/Errand', { id: 'no-news', title: 'Dig', list_id: 'own' })
  await call('ada', 'POST /entities/Errand', { id: 'news', title: 'Dig', list_id: 'joint' })
  await expect.poll(() => pia.heard).toEqual(['news created'])
  expect(pia.notices).toMatchObject([{ workspaceId: null }]) // it stands among her own
  await call('ada', `DELETE /entities/EntityAccess/${id}`)
  await expect.poll(() => pia.heard).toContain('access to branch changed')
  await call('ada', 'PATCH /entities/Errand/news', { title: 'Plant' })
  await addList('last')
  const bea = await watch('bea')
  await addList('heard')
  await expect.poll(() => bea.heard).toContain('heard created')
  expect(pia.heard.filter(each => /news|last|heard/.test(each))).toEqual(['news created'])
})

test('a browser that was away is told exactly what it missed, if that can be said', async () => {
  const before = await watch('bea')
  await addList('first')
  await expect.poll(() => before.heard).toEqual(['first created'])
  before.socket.disconnect()
  await addList('second')
  await addList('hidden', { is_private: true })
  for (const list of ['second', 'hidden'])
    await call('ada', 'POST /entities/Errand', { id: `${list}-task`, title: 'Dig', list_id: list })
  await call('ada', 'PATCH /entities/Errand/second-task', { title: 'Plant' })
  await expect
    .poll(async () => (await watch('bea', before.position())).heard)
    .toEqual(['second created', 'second-task created', 'second-task updated'])

  const isComplete = async (since: Watch['since']) => (await watch('bea', since)).answer.isComplete
  expect(await isComplete(before.position())).toBe(true)
  expect(await isComplete(undefined)).toBe(false)
  expect(await isComplete(`1/${before.position().split('/')[1]}`)).toBe(false) // years ago
  expect(await isComplete(1e9)).toBe(false)
  await call('ada', 'POST /functions/setListPrivacy', { list_id: 'second', is_private: true })
  await expect.poll(() => isComplete(before.position())).toBe(false)
})

test('a page that began to read before a server process was there misses nothing of what happened until then', async () => {
  await addList('early')
  const events = followEvents(database, () => {})
  onTestFinished(events.close)
  await events.ready()
  const missed = async (since: number) =>
    (await events.missed(since, events.position(), ['workspace']))?.map(({ id }) => id)
  expect(await missed(60_000)).toContain('early')
  expect(await missed(180_000)).toBeUndefined()
})

test('changes at the same moment all arrive, once each, through failures and in whatever order they are stored', async () => {
  const bea = await watch('bea')
  const change = (door: Door, number: number) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
      const { id } = await c
        .systemIn('workspace')
        .create('List', { id: `many-${number}`, name: 'Many', space_id: 'studio' })
      if (number % 5 === 0) throw new Error(`${id} fails`)
    })
  const numbers = Array.from({ length: 200 }, (_, number) => number)
  await Promise.allSettled(numbers.map(number => change(doors[number % 2]!, number)))
  const stored = numbers.filter(number => number % 5).map(number => `many-${number} created`)
  const heard = () => bea.heard.filter(each => each.startsWith('many')).toSorted()
  await expect.poll(heard).toEqual(stored.toSorted())
})

test('whoever says more than anybody could read in time loses the connection', async () => {
  const { port } = doors[0]!.server.address() as { port: number }
  const options = { auth: { token: 'ada' }, forceNew: true, reconnection: false, transports: ['websocket'] }
  const socket: Socket = io(`http://localhost:${port}`, options)
  onTestFinished(() => void socket.disconnect())
  await expect.poll(() => socket.connected).toBe(true)
  const flood = () => {
    for (let word = 0; word < 100; word++) socket.emit('nothing', 'x'.repeat(90_000))
  }
  flood()
  const again = setInterval(flood, 3000) // with pauses: the server runs in this process, and has to read it
  onTestFinished(() => clearInterval(again))
  await expect.poll(() => socket.connected).toBe(false)
})

test('whoever tries to enter again and again without a session loses the connection', async () => {
  const { port } = doors[1]!.server.address() as { port: number }
  const options = { auth: { token: 'ada' }, forceNew: true, reconnection: false, transports: ['websocket'] }
  const socket: Socket = io(`http://localhost:${port}`, options)
  onTestFinished(() => void socket.disconnect())
  await expect.poll(() => socket.connected).toBe(true)
  let refused = 0
  socket.io.engine.on('data', () => refused++)
  for (let at = 0; at < 1000; at++) socket.io.engine.write('0{"token":"guessed"}')
  await expect.poll(() => socket.connected).toBe(false)
  expect(refused).toBeLessThan(60)
})

test('who has a conversation open hears at once who types and reads there, at whichever process, and nobody else does', async () => {
  const input = { workspace_id: 'workspace', type: 'GROUP', name: 'Secret', isPrivate: true }
  const { data } = await call('ada', 'POST /functions/createChatChannel', {
    ...input,
    memberEmails: ['bea@example.com'],
  })
  const channelId: string = data.channel.id
  async function open(person: string, door: number) {
    const { port } = doors[door]!.server.address() as { port: number }
    const socket: Socket = io(`http://localhost:${port}/chat-typing`, { auth: { token: person }, forceNew: true })
    onTestFinished(() => void socket.disconnect())
    const heard: string[] = []
    socket.on('typing:changed', ({ userEmail, typing }) => heard.push(`${userEmail} ${typing}`))
    socket.on('receipts:changed', ({ from, to }) => heard.push(`${from} to ${to}`))
    const place = { workspaceId: 'workspace', channelId, threadId: '' }
    const watch = async (more = {}) => (await socket.emitWithAck('typing:watch', { ...place, ...more })).ok
    return { socket, heard, watch, type: (typing: unknown) => socket.emitWithAck('typing:update', { typing }) }
  }
  const [ada, bea, gil] = [await open('ada', 0), await open('bea', 1), await open('gil', 1)]
  expect(await ada.type(true)).toEqual({ ok: false }) // not before it is known where
  expect([await ada.watch(), await bea.watch(), await gil.watch()]).toEqual([true, true, false])
  await bea.type(true)
  await expect.poll(() => ada.heard).toEqual(['bea@example.com true'])
  expect(await bea.type('yes')).toEqual({ ok: false })

  const message = { channelId, bodyRich: 'Hush', client_request_id: 'hush' }
  const { id } = (await call('ada', 'POST /functions/sendChatMessage', message)).data.message
  for (let time = 0; time < 2; time++)
    await call('bea', 'POST /functions/updateChatReadState', { channelId, lastReadMessageId: id })
  await expect.poll(() => ada.heard).toEqual(['bea@example.com true', '0 to 1'])
  await bea.watch({ threadId: id })
  await bea.type(false)
  expect([ada.heard.length, bea.heard, gil.heard]).toEqual([2, ['0 to 1'], []])

  // Whoever is taken out of it is heard there no more, however long they keep the page open.
  expect(await bea.type(true)).toEqual({ ok: true })
  await doors[0]!.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('ChatChannel', channelId, { member_emails: ['ada@example.com'] }),
  )
  await expect.poll(() => bea.type(true)).toEqual({ ok: false })
  expect(await ada.type(true)).toEqual({ ok: true })

  // The same holds for a session that is ended elsewhere.
  const token = await openSession(database, 'ada', { address: '127.0.0.1', device: 'a phone' })
  const aside = await open(token, 1)
  expect(await aside.watch()).toBe(true)
  expect(await aside.type(true)).toEqual({ ok: true })
  await endSessions(database, 'ada', { token })
  await expect.poll(() => aside.type(true)).toEqual({ ok: false })
})

test('news end with the session, however it ends, and with the membership', async () => {
  const [gil, bea, ada] = [await watch('gil'), await watch('bea'), await watch('ada')]
  await call('gil', 'POST /auth/logout')
  await expect.poll(() => gil.heard).toEqual(['the end'])
  const refused = new Promise(resolve => gil.socket.once('connect_error', ({ message }) => resolve(message)))
  gil.socket.connect()
  expect(await refused).toBe('SESSION_EXPIRED')

  await doors[0]!.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { status: 'deactivated' }),
  )
  await expect.poll(() => bea.heard).toEqual(['access to workspace changed'])
  await addList('last')
  expect(await bea.socket.emitWithAck('events:watch', { workspaceId: 'workspace' })).toEqual({ ok: false })
  expect(bea.heard).toHaveLength(1)

  await ageSession(database, 'ada', 1e12)
  ada.socket.emit('events:watch', { workspaceId: 'workspace' }, () => {}) // as every browser does now and then
  await expect.poll(() => ada.heard).toContain('the end')
})
