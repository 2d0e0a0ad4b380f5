import { useMemo } from 'react'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useUnreadItems } from '#client/inbox/useInboxItems.ts'
import { channelAttentionCount, chatBadgeTone } from '#common/chat/badges.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'

export interface WorkspaceBadge {
  /** Unread notifications. */
  inbox: number
  /** Conversations with a red badge. */
  chat: number
  /** Those with something new that do not ask for the person. */
  quiet: number
}

/** What is new in each workspace of the person, for those who list them. A quiet one is missing. */
export function useWorkspaceBadges() {
  const items = useUnreadItems()
  const { conversations } = useConversations()
  return useMemo(() => {
    const badges: Record<string, WorkspaceBadge | undefined> = {}
    const count = (workspace: string | null | undefined, kind: keyof WorkspaceBadge) => {
      if (workspace) (badges[workspace] ??= { inbox: 0, chat: 0, quiet: 0 })[kind]++
    }
    for (const { item } of groupInboxRows(items)) count(item.source_workspace_id, 'inbox')
    for (const conversation of conversations)
      if (chatBadgeTone(conversation) === 'danger') count(conversation.workspace_id, 'chat')
      else if (channelAttentionCount(conversation)) count(conversation.workspace_id, 'quiet')
    return badges
  }, [items, conversations])
}
