import { expect, test } from 'vitest'
import { mayStillChange } from '#client/chat/message/mayStillChange.ts'

const old = '2020-03-02T10:00:00.000Z'
const place = { messages: [{ id: 'seen' }, { id: 'unseen' }] as never[], closed: { own: 3, others: 0 } }

test.each([
  ['new', { id: 'elsewhere', created_date: new Date().toISOString(), number: 1 }, true],
  ['seen long ago', { id: 'seen', created_date: old, number: 3 }, false],
  ['old, and seen by nobody', { id: 'unseen', created_date: old, number: 4 }, true],
  ['above the thread, with a number of the conversation', { id: 'root', created_date: old, number: 900 }, false],
])('whether somebody may change a message that is %s', (_, message, may) => {
  expect(mayStillChange(message, place, true)).toBe(may)
})
