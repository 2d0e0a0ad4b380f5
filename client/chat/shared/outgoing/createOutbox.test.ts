import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { KeptMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import { createOutbox, isSentSoon, useWaitingMessages } from '#client/chat/shared/outgoing/createOutbox.ts'
import { recordChatOutboxGathering, recordChatOutboxSend, settleChatOutboxEntry } from '#client/core/chat/outbox.ts'
import { draftKey, readDraft } from '#client/core/device/drafts.ts'
import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { createPendingAttachment, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import * as sessionUser from '#client/core/session/sessionUser.ts'

const { keepUnsentFiles } = vi.hoisted(() => ({
  keepUnsentFiles: vi.fn<(input: object) => Promise<object>>(async () => ({})),
}))
vi.mock('#client/chat/data.ts', () => ({ keepUnsentFiles }))
vi.spyOn(sessionUser, 'getAccountId').mockReturnValue('ada')
const scope = draftKey('test', 'garden')
const { keys } = deviceStorage
// Browsers list them in an order of their own.
vi.spyOn(deviceStorage, 'keys').mockImplementation(() => keys().toReversed())

function open(arrived: string[] = []) {
  const sent: string[] = []
  let isOffline = false
  const outbox = createOutbox<KeptMessage>({
    kind: 'test',
    scopeOf: () => scope,
    mostFiles: 2,
    addressOf: () => '/Chat',
    hasArrived: async ({ bodyRich }) => arrived.includes(bodyRich),
    async send({ bodyRich, files = [] }) {
      if (isOffline) throw new TypeError('Failed to fetch')
      sent.push([bodyRich, ...files.map(({ file_name }) => file_name)].join(' ').trim())
    },
  })
  const { result } = renderHook(() => useWaitingMessages(scope))
  const shown = () => result.current.map(({ send }) => `${send.bodyRich} +${send.files?.length ?? 0}`)
  const connect = (isConnected: boolean) =>
    act(async () => {
      isOffline = !isConnected
      if (isConnected) window.dispatchEvent(new Event('online'))
    })
  return { outbox, sent, shown, connect, waiting: result, keys: () => result.current.map(({ key }) => key) }
}
const choose = (...names: string[]) =>
  getAttachmentStore(scope).setAttachments(names.map(name => createPendingAttachment(new File(['x'], name))))
const arrive = (key: string, next: (entries: readonly UploadEntry[]) => readonly UploadEntry[]) =>
  act(async () => getAttachmentStore(key).setAttachments(next))

test('a message stands there while its files are on their way, and others overtake it', async () => {
  const { outbox, sent, shown, keys } = open()
  choose('1', '2', '3', '4', '5')
  const saying = outbox.say({ bodyRich: 'See' })
  await act(async () => outbox.say({ bodyRich: 'Hello' }))
  expect([sent, shown(), getAttachmentStore(scope).getSnapshot()]).toEqual([['Hello'], ['See +5'], []])
  await arrive(keys()[0]!, entries => entries.map(entry => ({ ...entry, upload_status: 'ready' })))
  await act(() => saying)
  await vi.waitFor(() => expect(sent).toEqual(['Hello', 'See 1 2', '3 4', '5']))
  expect(shown()).toEqual([])
})

test('without one of its files a message is not sent, and the others are back', async () => {
  const { outbox, sent, shown, keys } = open()
  choose('1.png', '2.png')
  const outcome = outbox.say({ bodyRich: 'See' }).catch(({ message }: Error) => message)
  await act(async () => {})
  await arrive(keys()[0]!, ([, other]) => [other!])
  expect(await act(() => outcome)).toContain('nothing was sent')
  expect([sent, shown()]).toEqual([[], []])
  expect(getAttachmentStore(scope).getSnapshot()).toMatchObject([{ file_name: '2.png' }])
})

test.each([
  ['sent as soon as somebody comes back, if all files had arrived', ['1.png'], ['See 1.png'], ''],
  ['back where it was written, if one of them is lost', ['1.png', '2.png'], [], 'See'],
])('a message whose page has ended is %s', async (_, names, wanted, draft) => {
  const request = async (_: string, how: unknown, work = how) => (work as (lock: object) => unknown)({})
  vi.spyOn(navigator, 'locks', 'get').mockReturnValue({ request } as LockManager)
  const send = {
    client_request_id: names.join(),
    bodyRich: 'See',
    files: [{ id: '1', file_name: '1.png', file_url: '/1' }],
  }
  recordChatOutboxGathering(scope, send as KeptMessage, names)
  const { outbox, sent, shown } = open()
  outbox.deliverAll()
  await vi.waitFor(() => expect(shown()).toEqual([]))
  expect([sent, readDraft(scope)]).toEqual([wanted, draft])
  deviceStorage.remove(scope)
  getAttachmentStore(scope).setAttachments([])
})

test('what was written hours before the connection is back waits for its author, unless it has arrived long since', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T09:00:00Z') })
  const { outbox, sent, connect, waiting, keys } = open(['Good morning'])
  await connect(false)
  choose('plan.png')
  const saying = outbox.say({ bodyRich: 'See' })
  for (const [hour, bodyRich] of [
    ['09:01', 'Good morning'],
    ['09:02', 'I come in a minute'],
    ['11:00', 'We meet tomorrow'],
  ]) {
    vi.setSystemTime(`2026-12-28T${hour}:00Z`)
    await act(async () => outbox.say({ bodyRich: bodyRich! }))
  }

  vi.setSystemTime('2026-12-28T13:00:00Z')
  await connect(true)
  const stored = { storage_provider: 'platform', storage_key: 'plan' }
  await arrive(keys().at(-1)!, entries => entries.map(entry => ({ ...entry, upload_status: 'ready', ...stored })))
  await act(() => saying)
  await vi.waitFor(() => expect(sent).toEqual(['Good morning', 'We meet tomorrow'])) // the first is still one message
  const left = [{ state: 'failed', send: { bodyRich: 'See' } }, { state: 'failed' }]
  await vi.waitFor(() => expect(waiting.current).toMatchObject(left))

  keepUnsentFiles.mockClear()
  await connect(true)
  expect(keepUnsentFiles).toHaveBeenCalledWith({ keys: ['plan'] }) // nothing on the server names it yet

  const gone = new RequestError('It is gone', '', undefined, { status: 409 } as never)
  // Without a connection nobody knows yet whether it is gone.
  for (const problem of [gone, new TypeError('Failed to fetch')]) {
    keepUnsentFiles.mockRejectedValueOnce(problem)
    await expect(outbox.sayAgain(waiting.current[0]!)).rejects.toBe(problem)
  }
  for (const entry of waiting.current) await act(async () => outbox.sayAgain(entry))
  await vi.waitFor(() => expect(sent.slice(2)).toEqual(['See plan.png', 'I come in a minute']))
  expect(waiting.current).toEqual([])
  vi.useRealTimers()
})

test('whoever wants to change what they have just sent waits for it, and not for a lost connection', async () => {
  vi.useFakeTimers()
  expect(await isSentSoon(scope)).toBe(true)
  const key = recordChatOutboxSend(scope, { client_request_id: 'soon', bodyRich: 'Helo' })
  const answers = [isSentSoon(scope)]
  settleChatOutboxEntry(key)
  recordChatOutboxSend(scope, { client_request_id: 'late', bodyRich: 'Hello' })
  answers.push(isSentSoon(scope))
  await vi.advanceTimersByTimeAsync(5000)
  expect(await Promise.all(answers)).toEqual([true, false])
  vi.useRealTimers()
})
