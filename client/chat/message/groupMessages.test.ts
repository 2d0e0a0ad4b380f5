import { expect, test } from 'vitest'
import { groupMessages } from '#client/chat/message/groupMessages.ts'
import type { RecordOf } from '#common/core/records.ts'

const write = (number: number, time: string, sender_id = 'ada', more = {}) =>
  ({
    id: String(number),
    number,
    sender_id,
    created_date: `2026-05-01T${time}:00.000Z`,
    ...more,
  }) as RecordOf<'ChatMessage'>

test('what somebody writes without a break stands together, and names its time once', () => {
  const messages = [
    write(7, '10:00'),
    write(8, '10:04'),
    write(9, '10:10'),
    write(10, '10:11'),
    write(11, '10:12', 'ada', { message_type: 'POST' }),
    write(12, '10:13', 'bea'),
  ]
  const groups = groupMessages(messages, { after: write(13, '10:14', 'bea'), dayOf: at => at.slice(0, 10) })
  expect(groups.map(({ messages: own, isUnfinished = false }) => [own.length, isUnfinished])).toEqual([
    [2, false],
    [1, true], // the tenth begins another part of a long conversation
    [1, false],
    [1, false],
    [1, true],
  ])
})
