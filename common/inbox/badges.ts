import type { NotificationMode } from '#common/chat/badges.ts'

/** What is new in a conversation. */
export interface ConversationBadge {
  count: number
  /** Red counts in the badges of the application, where somebody waits for the person. */
  tone: 'danger' | 'neutral'
  mode: NotificationMode
  workspace_id: string | null
}

/** All that is new for a person, in all their workspaces. */
export interface News {
  /** The newest unread notifications by their ids, with the workspace that each tells of. */
  inbox: Record<string, string | null>
  /** The conversations in which something is new, by their ids. */
  conversations: Record<string, ConversationBadge>
}
