import { expect, test } from 'vitest'
import {
  type AttentionFields,
  channelAttentionCount,
  chatBadgeCounts,
  chatBadgeTone,
  chatUnreadBadgeCount,
  markChannelReadLocally,
} from '#common/chat/badges.ts'

test.each<[AttentionFields, count: number, tone: string]>([
  [{ unread_count: 12, notification_mode: 'NONE' }, 12, 'neutral'],
  [{ unread_count: 12 }, 12, 'danger'],
  [{ unreadCount: 1, activityNotificationCount: 2, ringingCallCount: 3 }, 6, 'danger'],
  [{ unread_count: 5, default_notification_mode: 'mentions' }, 5, 'neutral'],
  [{ unread_count: 5, mention_count: 1, notification_mode: 'mentions' }, 5, 'danger'],
  [{ unread_count: -3 }, 0, 'neutral'],
  [{}, 0, 'neutral'],
])('a conversation with %o counts %i and is %s', (channel, count, tone) => {
  expect([channelAttentionCount(channel), chatBadgeTone(channel)]).toEqual([count, tone])
})

test('the badge counts the conversations that ask for somebody, until they are read', () => {
  const channels = [
    { id: 'loud', unread_count: 9 },
    { id: 'quiet', unread_count: 9, notification_mode: 'none' },
    { id: 'read' },
  ]
  expect(chatBadgeCounts(channels)).toEqual({ danger: 1, neutral: 1 })
  expect(chatUnreadBadgeCount(markChannelReadLocally(channels, 'loud'))).toBe(0)
})
