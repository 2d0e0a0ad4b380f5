import { readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import type { Feature } from '#server/core/feature.ts'
import { readSettings } from '#server/core/settings.ts'
import { servePosting } from '#server/transcripts/postTranscript.ts'
import { openTestDoor } from '#tests/door.ts'
import { startModelServer } from '#tests/modelServer.ts'

const features = Object.values(
  import.meta.glob<Feature>(
    '/server/{calls,chat,focus,inbox,meetings,notifications,recordings,reminders,roles,search,transcripts,workspaces}/feature.ts',
    { import: 'default', eager: true },
  ),
)
const audio = Buffer.alloc(320_000).toString('base64')

async function open(settings = {}) {
  const { call, door, folder, database } = await openTestDoor(features, settings)
  const ask = async (person: string, name: string, input: object) => {
    const answer = await call(person, `POST /functions/${name}`, input)
    return typeof answer === 'string' ? answer : answer.data
  }
  const read = (person: string, callId: string) => call(person, `GET /entities/CallTranscript?call_id=${callId}`)
  return { call, ask, read, door, folder, database }
}

test('one browser writes down what everybody in a call says, each word once, for those who may open the call', async () => {
  const model = await startModelServer({ heard: 'We ship on Monday.' })
  onTestFinished(model.stop)
  const { ask, read, call, door, folder, database } = await open(model.settings)
  const { channel } = await ask('ada', 'createDM', { userId: 'bea@example.com' })
  const place = { scopeType: 'CHAT_CHANNEL', scopeId: channel.id, isVideo: false, invitees: ['bea@example.com'] }
  const callId = (await ask('ada', 'startCall', place)).call.id
  const authorize = (person: string, email: string) => ask(person, 'callTranscriptReady', { callId, email })
  await ask('bea', 'callAccept', { callId })
  expect(await authorize('ada', 'bea@example.com')).toBe('409 NOT_NOTETAKER') // nobody knows of it yet

  await ask('ada', 'setNotetaker', { callId, isOn: true })
  expect(await ask('bea', 'setNotetaker', { callId, isOn: false })).toBe('409 NOT_NOTETAKER')
  expect(await authorize('bea', 'ada@example.com')).toBe('409 NOT_NOTETAKER')
  expect(await authorize('ada', 'gil@example.com')).toBe('409 NOT_NOTETAKER')
  const { grant } = await authorize('ada', 'bea@example.com')
  // A browser that can not listen hands over, until there is none left.
  const giveUp = (person: string) => ask(person, 'setNotetaker', { callId, isOn: false, isUnable: true })
  await giveUp('ada')
  expect(await authorize('bea', 'ada@example.com')).toMatchObject({ grant: expect.any(String) })
  await giveUp('bea')
  expect((await ask('ada', 'getCall', { callId })).call.notetaker).toBeNull()

  const turn = { grant, turnId: crypto.randomUUID(), capturedAt: Date.now(), audio }
  expect(await ask('bea', 'callTranscribeTurn', turn)).toBe('403 FORBIDDEN')
  for (const again of [turn, turn]) await ask('ada', 'callTranscribeTurn', again)
  expect(await read('bea', callId)).toMatchObject([
    { id: turn.turnId, text: 'We ship on Monday.', speaker_email: 'bea@example.com', language: 'en' },
  ])
  expect(await read('una', callId)).toMatch(/^40[34]/)

  // Afterwards it stands where they talk to each other.
  const post = () =>
    servePosting(readSettings({ DATA_DIR: folder }))(
      { call: callId, workspace: null, account: 'gil' }, // who was only called in
      { change: work => door.change({ account: '', email: '' }, async c => work(c)) },
    )
  const posted = async () => {
    const messages = await call('bea', `GET /entities/ChatMessage?channel_id=${channel.id}`)
    return messages.flatMap(({ attachments = [] }: RecordOf<'ChatMessage'>) => attachments)
  }
  await ask('bea', 'callInvite', { callId, email: 'gil@example.com' })
  await updateAccount(database, 'gil', { device_timezone: 'Asia/Tehran' })
  await post()
  expect(await posted()).toEqual([])
  for (const person of ['ada', 'bea', 'gil']) await ask(person, 'callEnd', { callId })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  onTestFinished(() => void vi.useRealTimers())
  for (const _ of ['once', 'again']) await post()
  const [file, ...others] = await posted()
  expect([file.file_name, others]).toEqual([expect.stringMatching(/^Transcript .*\.txt$/), []])
  const text = readFileSync(join(folder, 'files', basename(file.file_url)), 'utf8')
  expect(text).toMatch(/^Asia\/Tehran · UTC\+03:30\n\n/) // whoever reads it elsewhere knows which clock it goes by
})

test('whoever was shut out of the workspace puts no words into the mouths of others', async () => {
  const model = await startModelServer({ heard: 'I resign.' })
  onTestFinished(model.stop)
  const { ask, read, door } = await open(model.settings)
  const draft = { workspace_id: 'workspace', type: 'GROUP', name: 'Stand-up', isPrivate: false }
  const { channel } = await ask('ada', 'createChatChannel', draft)
  const place = { scopeType: 'CHAT_CHANNEL', scopeId: channel.id, isVideo: false, invitees: [] }
  const callId = (await ask('ada', 'startCall', place)).call.id
  await ask('bea', 'startCall', place)
  await ask('bea', 'setNotetaker', { callId, isOn: true })
  const { grant } = await ask('bea', 'callTranscriptReady', { callId, email: 'ada@example.com' })
  const say = () =>
    ask('bea', 'callTranscribeTurn', { grant, turnId: crypto.randomUUID(), capturedAt: Date.now(), audio })
  expect(await say()).toMatchObject({ transcript: { text: 'I resign.' } })
  await door.change({ account: '', email: '' }, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { status: 'deactivated' }),
  )
  expect(await say()).toMatch(/^40[34]/)
  expect(await read('ada', callId)).toHaveLength(1)
})

test('without a model nobody hears that a call is written down', async () => {
  const { ask } = await open()
  const draft = { workspace_id: 'workspace', type: 'GROUP', name: 'Stand-up', isPrivate: false }
  const { channel } = await ask('ada', 'createChatChannel', draft)
  const place = { scopeType: 'CHAT_CHANNEL', scopeId: channel.id, isVideo: false, invitees: [] }
  const callId = (await ask('ada', 'startCall', place)).call.id
  expect(await ask('ada', 'setNotetaker', { callId, isOn: true })).toBe('409 NO_MODEL')
})

test('in a meeting with notes they begin with the call', async () => {
  const model = await startModelServer({ heard: 'Hello' })
  onTestFinished(model.stop)
  const { ask, door } = await open(model.settings)
  const { meetings } = await ask('bea', 'scheduleMeeting', {
    request_id: crypto.randomUUID(),
    title: 'Interview',
    agenda: '',
    start_date: '2099-03-02',
    start_time: '10:00',
    timezone: 'UTC',
    duration_minutes: 30,
    reminder_offsets_minutes: [],
    reminder_channels: { inApp: true, email: false, sms: false },
    external_url: '',
    settings: { auto_notes: true },
    invitees: [],
  })
  const place = { scopeType: 'MEETING', scopeId: meetings[0].id, isVideo: true, invitees: [] }
  const { call } = await ask('bea', 'startCall', place)
  expect(await ask('bea', 'callTranscriptReady', { callId: call.id, email: 'bea@example.com' })).toMatchObject({
    grant: expect.any(String),
  })

  // Whoever came by the link and is in no workspace can go on with it.
  await door.inject({
    method: 'POST',
    url: `/api/public/meetings/${meetings[0].meeting_code}/join`,
    headers: { authorization: 'Bearer una' },
  })
  await ask('bea', 'callEnd', { callId: call.id })
  const headers = { authorization: 'Bearer una' }
  const payload = { callId: call.id, email: 'una@example.com' }
  const { statusCode } = await door.inject({
    method: 'POST',
    url: '/api/functions/callTranscriptReady',
    headers,
    payload,
  })
  expect(statusCode).toBe(200)
})
