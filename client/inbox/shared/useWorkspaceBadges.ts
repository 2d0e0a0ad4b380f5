import { useMemo } from 'react'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useUnreadCounts } from '#client/inbox/useInboxItems.ts'
import { channelAttentionCount, chatBadgeTone } from '#common/chat/badges.ts'
import { workspacesOf } from '#common/chat/workspacesOf.ts'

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
  const { rows } = useUnreadCounts()
  const { conversations } = useConversations()
  return useMemo(() => {
    const badges: Record<string, WorkspaceBadge | undefined> = {}
    const count = (workspace: string, kind: keyof WorkspaceBadge, more = 1) => {
      ;(badges[workspace] ??= { inbox: 0, chat: 0, quiet: 0 })[kind] += more
    }
    for (const [workspace, unread] of Object.entries(rows)) count(workspace, 'inbox', unread)
    for (const conversation of conversations) {
      const isLoud = chatBadgeTone(conversation) === 'danger'
      if (isLoud || channelAttentionCount(conversation))
        for (const workspace of workspacesOf(conversation)) count(workspace, isLoud ? 'chat' : 'quiet')
    }
    return badges
  }, [rows, conversations])
}
