// How much a conversation asks for somebody, and how loudly. The rail, the sidebar, the chat and the badge of the installed
// application all go by this.

/** "all" messages, "none", or only "mentions". */
export type NotificationMode = 'all' | 'mentions' | 'none'

/** What a conversation has for one person. Answers of the server spell it in snake case, rows of lists in camel case. */
export interface AttentionFields {
  notification_mode?: string | null
  notificationMode?: string | null
  default_notification_mode?: string | null
  unread_count?: number | null
  unreadCount?: number | null
  activity_notification_count?: number | null
  activityNotificationCount?: number | null
  ringing_call_count?: number | null
  ringingCallCount?: number | null
  mention_count?: number | null
  mentionCount?: number | null
}

const atLeastZero = (count: number | null | undefined) => Math.max(0, Math.floor(Number(count) || 0))

const mentionsOf = ({ mentionCount, mention_count }: AttentionFields) => atLeastZero(mentionCount ?? mention_count)

export const notificationModeOf = (channel: AttentionFields) =>
  (
    channel.notification_mode ??
    channel.notificationMode ??
    channel.default_notification_mode ??
    'all'
  ).toLowerCase() as NotificationMode

/** Unread messages, reactions and calls together. */
export const channelAttentionCount = (channel: AttentionFields) =>
  atLeastZero(channel.unreadCount ?? channel.unread_count) +
  atLeastZero(channel.activityNotificationCount ?? channel.activity_notification_count) +
  atLeastZero(channel.ringingCallCount ?? channel.ringing_call_count)

/** Red when the conversation may ask for the person and does. A quiet one only says how much is new. */
export function chatBadgeTone(channel: AttentionFields, mode: string = notificationModeOf(channel)) {
  const isLoud = mode !== 'none' && (mode === 'all' ? channelAttentionCount(channel) : mentionsOf(channel)) > 0
  return isLoud ? 'danger' : 'neutral'
}

/** How many conversations ask for the person: the number on the chat's tab and on the application's icon. */
export const chatUnreadBadgeCount = (channels: readonly AttentionFields[]) =>
  channels.filter(channel => chatBadgeTone(channel) === 'danger').length

/** How many conversations are red, and how many have something new without asking for the person. */
export function chatBadgeCounts(channels: readonly AttentionFields[]) {
  const danger = chatUnreadBadgeCount(channels)
  return { danger, neutral: channels.filter(channel => channelAttentionCount(channel) > 0).length - danger }
}

/** The same conversations, with nothing new in this one. */
export const markChannelReadLocally = <C extends AttentionFields & { id: string }>(
  channels: readonly C[],
  id: string,
) =>
  channels.map(channel => {
    if (channel.id !== id) return channel
    const read: AttentionFields = {
      unread_count: 0,
      unreadCount: 0,
      activity_notification_count: 0,
      activityNotificationCount: 0,
      mention_count: 0,
      mentionCount: 0,
    }
    return { ...channel, ...read }
  })
