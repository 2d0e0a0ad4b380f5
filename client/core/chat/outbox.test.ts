/*
 * Follows messages through the outbox: recorded before they leave, settled by the server's answer,
 * listed again, and dropped when the person signs out. Entries lie in the device's storage, while
 * attachments stay in the memory of the tab, so the tests look at both.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { listChatOutbox, recordChatOutboxSend, settleChatOutboxEntry } from '#client/core/chat/outbox.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { keepIn } from '#client/core/session/deviceStorage.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'

afterEach(() => {
  localStorage.clear()
  vi.restoreAllMocks()
})
const send = (id: string) => ({ client_request_id: id, channelId: 'garden', bodyRich: `Message ${id}` })

test('a message stays in the outbox until the server has it, and leaves with whoever signs out', async () => {
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  const scope = draftKey('chat', 'garden')
  const plan = { file_name: 'plan.pdf', file_url: '/files/1' }
  const first = recordChatOutboxSend(scope, { ...send('1'), attachments: [plan] })
  const second = recordChatOutboxSend(scope, send('2'))
  settleChatOutboxEntry(second)
  settleChatOutboxEntry(second, 'unknown') // a late answer brings nothing back
  settleChatOutboxEntry(first, 'failed')
  // `send` comes back without its attachments: they are split off when it is recorded, and only
  // their names are stored. The time is filled in from the clock.
  const entry = { key: first, send: send('1'), fileNames: ['plan.pdf'], state: 'failed', temporary: false }
  expect(listChatOutbox(scope)).toEqual([{ ...entry, attachments: [plan], at: expect.any(Number) }])
  expect(localStorage.getItem(first)).not.toContain('/files/1')

  await runAccountCleanups({ accountId: 'ada' }) // the session has ended by itself
  expect(listChatOutbox(scope)).toMatchObject([{ ...entry, attachments: [plan] }])
  // Only a sign-out by choice empties the outbox; the cleanup before it left the entry and its
  // attachments alone.
  await runAccountCleanups({ accountId: 'ada', byChoice: true })
  expect(listChatOutbox(scope)).toEqual([])
})

test('the outbox lists its own conversation, the oldest first, and nothing that can not be sent', () => {
  const keep = (key: string, entry: object) => localStorage.setItem(key, JSON.stringify(entry))
  // Stored in reverse, so the order must come from `at`. Entry 3 lacks its file names and entry 4
  // its request id, so neither is listed. The colon in the prefix keeps `ab` out of `a`.
  keep('a:outgoing:2', { send: send('2'), fileNames: [], at: 2 })
  keep('a:outgoing:1', { send: send('1'), fileNames: [], at: 1 })
  keep('a:outgoing:3', { send: send('3') })
  keep('a:outgoing:4', { send: {}, fileNames: [] })
  keep('ab:outgoing:5', { send: send('5'), fileNames: [] })
  expect(listChatOutbox('a').map(({ send }) => send.client_request_id)).toEqual(['1', '2'])
  expect(listChatOutbox('')).toEqual([])
})

test('where nothing can be stored, the tab keeps the message and says that it is temporary', () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const storage = keepIn(() => {
    throw new Error('Forbidden')
  })
  // Recording and listing must get the same storage object, as the message is held nowhere else.
  recordChatOutboxSend('a', send('1'), storage)
  expect(listChatOutbox('a', storage)).toMatchObject([{ temporary: true, send: send('1') }])
})
