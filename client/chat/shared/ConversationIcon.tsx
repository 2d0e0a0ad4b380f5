import { conversationName } from '#client/chat/shared/conversationName.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import type { Conversation } from '#common/chat/functions.ts'

interface ConversationIconProps {
  channel: Conversation
  /** In pixels. */
  size: number
  presence?: string | null
}

/** The person, or the mark of the channel. */
export function ConversationIcon({ channel, size, presence }: ConversationIconProps) {
  if (channel.saved_messages) return <RiridaBookmark size={size} className="text-primary" />
  if (channel.type !== 'DM') return <EntityIcon entity={channel} type="CHANNEL" conversation size={size} />
  const { avatar_url } = channel.otherParticipant ?? {}
  return <NavigationAvatar label={conversationName(channel)} avatarUrl={avatar_url} presence={presence} size={size} />
}
