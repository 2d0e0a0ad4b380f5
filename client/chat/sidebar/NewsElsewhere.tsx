import { useConversations } from '#client/chat/shared/conversations.ts'
import { ConversationRow } from '#client/chat/sidebar/ConversationRow.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { SidebarSection } from '#client/ui/sidebar/SidebarSection.tsx'
import { channelAttentionCount } from '#common/chat/badges.ts'
import { workspacesOf } from '#common/chat/workspacesOf.ts'

/** What is new in other workspaces, for a phone: its tab counts that too, and no sidebar shows where it is. */
export function NewsElsewhere() {
  const { workspace: open, workspaces } = useShellContext()!
  const { conversations } = useConversations()
  return workspaces.map(({ id, name }) => {
    const news = conversations.filter(each => {
      const places = workspacesOf(each)
      return places.includes(id) && !places.includes(open?.id ?? '') && channelAttentionCount(each) > 0
    })
    if (!news.length) return null
    return (
      <SidebarSection key={id} name={`news-in-${id}`} label={name}>
        {news.map(channel => (
          <ConversationRow key={channel.id} channel={channel} />
        ))}
      </SidebarSection>
    )
  })
}
