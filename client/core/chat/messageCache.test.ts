/*
 * Pins down how an answer of the server is merged into the known messages, how the page's own
 * changes are laid over the result, and when two lists count as the same on the screen. Messages
 * are built from a minute that gives both their id and their time, so the expected ids can be read
 * as times.
 */
import { expect, test } from 'vitest'
import {
  applyChatMessageChanges,
  type CachedMessage,
  chatMessagesFingerprint,
  type LocalMessageChanges,
  mergeChatMessageCache,
} from '#client/core/chat/messageCache.ts'

const at = (minute: number) => new Date(Date.UTC(2030, 0, 1, 12, minute)).toISOString()
const message = (minute: number, fields: Partial<CachedMessage> = {}): CachedMessage => ({
  id: `m${minute}`,
  created_date: at(minute),
  ...fields,
})
const ids = (messages: CachedMessage[]) => messages.map(({ id }) => id).join(' ')
const known = [1, 2, 3, 4].map(minute => message(minute))

// Each row is merged into m1 to m4. With m2 and m5 fetched, the answer starts at 12:02: m1 is
// older and stays, m3 and m4 fall within its time and go. A limit of 0 is raised to 1, and 2.7 is
// rounded down to 2.
test.for<[string, CachedMessage[], Parameters<typeof mergeChatMessageCache>[2], string]>([
  ['an empty answer changes nothing', [], {}, 'm1 m2 m3 m4'],
  ['an empty answer that counts alone leaves nothing', [], { replaceAll: true }, ''],
  ['what is missing within the time of the answer is gone', [message(2), message(5)], {}, 'm1 m2 m5'],
  ['only the answer counts', [message(2), message(5)], { replaceAll: true }, 'm2 m5'],
  [
    'calls and unsent messages are left out',
    [message(5, { call_event: {} }), message(6, { optimistic: true })],
    {},
    'm1 m2 m3 m4',
  ],
  ['at least one message stays', [], { maxMessages: 0 }, 'm4'],
  ['the newest stay', [], { maxMessages: 2.7 }, 'm3 m4'],
])('%s', ([, fetched, options, expected]) => {
  expect(ids(mergeChatMessageCache(known, fetched, options))).toBe(expected)
})

test('an answer never replaces what is newer', () => {
  // m1 was changed at 12:09 here and at 12:08 in the answer, so the cached text wins. m2 has no
  // change date, so its creation at 12:02 counts, and the answer's 12:03 wins.
  const cached = [message(1, { body_rich: 'new', updated_date: at(9) }), message(2, { body_rich: 'old' })]
  const fetched = [
    message(1, { body_rich: 'old', updated_date: at(8) }),
    message(2, { body_rich: 'new', updated_date: at(3) }),
  ]
  expect(mergeChatMessageCache(cached, fetched).map(({ body_rich }) => body_rich)).toEqual(['new', 'new'])
})

test('what the page knows by itself lies over the list until the server tells the same, or something newer', () => {
  const changes: LocalMessageChanges<CachedMessage> = new Map([
    ['m1', { action: 'deleted' }],
    ['m2', { action: 'updated', message: message(2) }],
    ['m3', { action: 'updated', message: message(3, { body_rich: 'mine', updated_date: at(8) }) }],
    ['m4', { action: 'updated', message: message(4, { body_rich: 'mine', updated_date: at(5) }) }],
    ['m7', { action: 'created', message: message(7) }],
  ])
  const list = [
    message(1),
    message(2),
    message(3),
    message(4, { body_rich: 'theirs', updated_date: at(6) }),
    message(5, { parent_message_id: 'm1' }),
  ]
  const shown = applyChatMessageChanges(list, changes)
  expect(ids(shown)).toBe('m2 m3 m4 m7')
  expect(shown.map(({ body_rich }) => body_rich)).toEqual([undefined, 'mine', 'theirs', undefined])
  // The call itself removes entries from the map: m2 says the same as the list, and m4 is from
  // 12:05 while the list has 12:06. The deletion of m1 stays, and has also taken its reply m5 off
  // the list.
  expect([...changes.keys()]).toEqual(['m1', 'm3', 'm7'])
})

test('a fingerprint tells whether anything on the screen has changed', () => {
  const reacted = (reactions: object) => chatMessagesFingerprint([message(1, { reactions })])
  // Keys are sorted before they are compared, so the order in which reactions arrive makes no
  // difference.
  expect(reacted({ '👍': ['ada'], '🎉': ['bea'] })).toBe(reacted({ '🎉': ['bea'], '👍': ['ada'] }))
  expect(reacted({ '👍': ['ada'] })).not.toBe(reacted({ '👍': ['bea'] }))
  expect(chatMessagesFingerprint(null)).toBe(chatMessagesFingerprint([], { unreadCount: 0, hasMore: false }))
  expect(chatMessagesFingerprint([], { unreadCount: 1 })).not.toBe(chatMessagesFingerprint([]))
})
