import { expect, test } from 'vitest'
import { channelAttentionCount, chatBadgeTone } from '#common/chat/badges.ts'

test.each([
  ['all', { unread_count: 12, mention_count: 0 }, 12, 'danger'],
  ['none', { unread_count: 12, mention_count: 1 }, 12, 'neutral'],
  ['mentions', { unread_count: 12, mention_count: 0 }, 12, 'neutral'],
  ['Mentions', { unread_count: 12, mention_count: 1 }, 12, 'danger'],
  [null, { unread_count: 1, mention_count: 0 }, 1, 'danger'],
  ['all', { unread_count: 0, mention_count: 0, marked_unread: true }, 1, 'danger'],
  ['all', { unread_count: 0, mention_count: 0 }, 0, 'neutral'],
])('with the mode %s, %j shows %i in %s', (notification_mode, news, count, tone) => {
  const attention = { ...news, notification_mode }
  expect([channelAttentionCount(attention), chatBadgeTone(attention)]).toEqual([count, tone])
})
