import { conversationName } from '#client/chat/shared/conversationName.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { InteractionIcon } from '#client/ui/icons/entities/InteractionIcon.tsx'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { NavigationAvatar } from '#client/ui/people/NavigationAvatar.tsx'
import type { Conversation } from '#common/chat/functions.ts'

interface ConversationIconProps {
  channel: Conversation
  /** In pixels. */
  size: number
  presence?: string | null
  /** Among many others a channel needs no colour of its own, unless somebody has given it one. */
  isQuiet?: boolean
}

/** The person, or the mark of the channel. */
export function ConversationIcon({ channel, size, presence, isQuiet }: ConversationIconProps) {
  if (channel.saved_messages) return <RiridaBookmark size={size} className="text-primary" />
  if (channel.interaction) return <InteractionIcon interaction={channel.interaction} size={size} />
  const hasLook = channel.icon || channel.icon_background_color || channel.channel_photo
  if (isQuiet && channel.type !== 'DM' && !hasLook)
    return channel.type === 'TEAM' ? <RiridaPlainPeople size={size} /> : <RiridaChannels size={size} />
  if (channel.type !== 'DM') {
    const named = { ...channel, name: conversationName(channel) } // it may stand for its first letter
    return <EntityIcon entity={named} type="CHANNEL" conversation size={size} />
  }
  const { avatar_url } = channel.otherParticipant ?? {}
  return <NavigationAvatar label={conversationName(channel)} avatarUrl={avatar_url} presence={presence} size={size} />
}
