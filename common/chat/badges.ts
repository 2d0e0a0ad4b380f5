export const notificationModes = ['all', 'mentions', 'none'] as const
/** Of which messages in a conversation the person wants to hear. */
export type NotificationMode = (typeof notificationModes)[number]

export const normalizeChatNotificationMode = (mode: unknown, otherwise: NotificationMode = 'all') =>
  notificationModes.find(known => known === String(mode).trim().toLowerCase()) ?? otherwise

/** What is new for a person in one conversation. */
export interface Attention {
  unread_count: number
  mention_count: number
  /** The person wants to come back to it. */
  marked_unread?: boolean
  notification_mode?: string | null
}

/** The number at a conversation, 0 if nothing is new. */
export const channelAttentionCount = ({ unread_count, marked_unread }: Attention) =>
  Math.max(0, unread_count, marked_unread ? 1 : 0)

/** Red means that somebody waits for the person. */
export function chatBadgeTone(attention: Attention): 'danger' | 'neutral' {
  const mode = normalizeChatNotificationMode(attention.notification_mode)
  const count = { all: channelAttentionCount(attention), mentions: attention.mention_count, none: 0 }[mode]
  return count > 0 ? 'danger' : 'neutral'
}
