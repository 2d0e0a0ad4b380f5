import './ConversationDetails.css'
import { useId, useState } from 'react'
import { AsideHead } from '#client/chat/AsideHead.tsx'
import { ConversationCall } from '#client/chat/conversation/ConversationCall.tsx'
import { ContactLines } from '#client/chat/details/ContactLines.tsx'
import { ConversationThreads } from '#client/chat/details/ConversationThreads.tsx'
import { useText } from '#client/chat/details/copy.ts'
import { SharedItems } from '#client/chat/details/SharedItems.tsx'
import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import { showChatDialog } from '#client/chat/shared/chatDialogs.ts'
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { NotificationModeSelect } from '#client/inbox/shared/NotificationModeSelect.tsx'
import { useNotificationMode } from '#client/inbox/shared/useNotificationMode.ts'
import { RoomAccess } from '#client/rooms/shared/RoomAccess.tsx'
import { ConnectedCrmRecords } from '#client/ui/frame/ConnectedCrmRecords.tsx'
import { isSubjectChannel as isSection } from '#client/ui/icons/entities/channelAppearance.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAsideKeys } from '#client/ui/kit/useAsideKeys.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { channelRights } from '#common/chat/channelRights.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** So many people stand there before somebody asks for all. */
const FEW = 12

interface ConversationDetailsProps {
  channel: Conversation
  /** Opens the search in its place. */
  search: () => void
  close: () => void
}

/** What a conversation is about, who is in it, and what it holds. It stands beside the conversation. */
export default function ConversationDetails({ channel, search, close }: ConversationDetailsProps) {
  const t = useText()
  const name = useConversationName()(channel)
  const { type, saved_messages, topic, description, otherParticipant } = channel
  // A section is muted with all its conversations, and so in its own menu alone.
  const hasMode = !saved_messages && !isSection(channel)
  useMobileLayerHistory(true, close)

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it
    <aside className="chat-thread chat-aside" aria-label={t('Details')} onKeyDown={useAsideKeys(close)}>
      <AsideHead title={t('Details')} close={close} isFocused>
        <ConnectedCrmRecords sourceEntity="ChatChannel" sourceId={channel.id} workspaceId={channel.workspace_id} />
      </AsideHead>
      <div className="chat-details">
        <div className="chat-details-identity">
          <ConversationIcon channel={channel} size={56} presence={null} />
          <h3>
            <bdi>{name}</bdi>
          </h3>
          {topic && <p dir="auto">{topic}</p>}
          {description && (
            <p dir="auto" className="text-muted">
              {description}
            </p>
          )}
        </div>
        <div className="chat-details-bar">
          <ConversationCall channel={channel} />
          <RiridaIconButton label={t('Search messages')} onClick={search}>
            <RiridaSearch size={18} />
          </RiridaIconButton>
          {hasMode && <MuteButton channel={channel} />}
        </div>
        {type === 'DM' && !saved_messages && otherParticipant && (
          <ContactLines channelId={channel.id} email={otherParticipant.email} />
        )}
        {hasMode && <Notifications channel={channel} />}
        {type !== 'DM' && <People channel={channel} />}
        <ConversationThreads channel={channel} />
        <SharedItems channel={channel} close={close} />
      </div>
    </aside>
  )
}

function MuteButton({ channel }: { channel: Conversation }) {
  const t = useText()
  const { mode, toggleMute } = useNotificationMode(channel)
  const isMuted = mode === 'none'
  return (
    <RiridaIconButton label={isMuted ? t('Unmute') : t('Mute')} onClick={() => void toggleMute()}>
      {isMuted ? <RiridaBellOff size={18} /> : <RiridaNotifications size={18} />}
    </RiridaIconButton>
  )
}

function Notifications({ channel }: { channel: Conversation }) {
  const t = useText()
  const id = useId()
  const { mode, choose } = useNotificationMode(channel)
  return (
    <section className="chat-details-line">
      <h4 id={id}>{t('Notifications')}</h4>
      <NotificationModeSelect aria-labelledby={id} value={mode} onChange={next => void choose(next)} />
    </section>
  )
}

function People({ channel }: { channel: Conversation }) {
  const t = useText()
  const { members, isLoading } = useConversationMembers(channel)
  const { canManageSpaces, isMember } = useWorkspaceAccess()
  const email = useAuth().user?.email ?? ''
  const { canConfigure } = channelRights(channel, { email, canManageSpaces, isMember })
  const { teams } = useMemberDirectory(channel.workspace_id ?? undefined)
  const { created_by, member_emails = [], access_team_ids = [] } = channel
  /** Who looks after it, and whose team has brought them here. */
  const standingOf = (person: string) => {
    if (person === created_by && channel.type !== 'TEAM') return t('Owner')
    if (member_emails.includes(person)) return
    return teams.find(team => access_team_ids.includes(team.id) && team.member_emails.includes(person))?.name
  }
  const [isWhole, setIsWhole] = useState(false)
  const shown = isWhole ? members : members.slice(0, FEW)
  return (
    <section>
      <div className="chat-details-line">
        <h4>{t('People')}</h4>
        {canConfigure && (
          <RiridaIconButton
            label={t('Change people')}
            onClick={() => showChatDialog({ asks: 'channel settings', channelId: channel.id })}
          >
            <RiridaPencil size={16} />
          </RiridaIconButton>
        )}
      </div>
      <p className="type-caption text-muted">
        {channel.channel_kind === 'ROOM' ? (
          <RoomAccess channelId={channel.id} />
        ) : channel.is_private ? (
          t('Only these people')
        ) : (
          t('Everybody in the workspace')
        )}
      </p>
      {isLoading && !members.length && <ContentSkeleton compact />}
      <ul className="chat-details-people">
        {shown.map(person => (
          <li key={person.email}>
            <PersonAvatar profile={person} size={24} />
            <UserMention email={person.email} label={person.name} workspaceId={channel.workspace_id}>
              <bdi>{person.name}</bdi>
            </UserMention>
            <span className="ms-auto truncate type-caption text-muted">
              <bdi className="block truncate">{standingOf(person.email)}</bdi>
            </span>
          </li>
        ))}
      </ul>
      {shown.length < members.length && (
        <Button variant="ghost" size="sm" onClick={() => setIsWhole(true)}>
          {t('Show all {0}', members.length)}
        </Button>
      )}
    </section>
  )
}
