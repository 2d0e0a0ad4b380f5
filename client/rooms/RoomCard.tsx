import { type CSSProperties, useState } from 'react'
import { useNavigate } from 'react-router'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { leaveCall, startChannelCall } from '#client/calls/shared/startCall.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/rooms/copy.ts'
import { LiveFaces } from '#client/rooms/LiveFaces.tsx'
import { roomAccess, roomTypes } from '#client/rooms/roomLook.ts'
import { RoomActions } from '#client/rooms/shared/RoomActions.tsx'
import { useIsModerator } from '#client/rooms/useIsModerator.ts'
import { useRoomActions } from '#client/rooms/useRoomActions.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Count } from '#client/ui/kit/Count.tsx'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

interface RoomCardProps {
  room: RecordOf<'Room'>
  /** For those who belong to it. */
  channel?: Conversation
}

/** A room in the directory, with what somebody can do there. */
export function RoomCard({ room, channel }: RoomCardProps) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const { isGuest } = useWorkspaceAccess()
  const { teams } = useMemberDirectory()
  const actions = useRoomActions()
  const [hasAsked, setHasAsked] = useState(false)
  const { name, description, channel_id, access_type, allowed_team_ids = [], member_count = 0, live_count = 0 } = room
  const { is_archived: isArchived = false } = room
  const { label, icon: Icon, tone } = roomTypes(t)[room.room_type]
  const moderates = useIsModerator(room, !!channel)
  const isInTeam = teams.some(
    ({ id, member_emails }) => allowed_team_ids.includes(id) && member_emails?.includes(user?.email ?? ''),
  )
  const canJoin = (!isGuest || room.guest_access_enabled) && (access_type === 'WORKSPACE' || isInTeam)

  const isInside = useCurrentCall()?.view?.call.scope_id === channel_id
  const open = () => void navigate(chatUrl({ channel: channel_id }))
  const talk = () => void startChannelCall(channel_id, name, { isSmall: true })
  async function enter() {
    if (await actions.join(room)) open()
  }
  return (
    <li className="room-card" aria-label={name}>
      <header>
        <span className="room-icon" style={{ '--room-tone': tone } as CSSProperties}>
          {room.icon || <Icon size={18} />}
        </span>
        <h3 className="truncate">
          <bdi className="block truncate">{name}</bdi>
        </h3>
        {channel && <Count value={channel.unread_count} tone="unread" />}
        {(channel || moderates) && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <RiridaIconButton label={t('Actions for {0}', name)}>
                <RiridaMore size={16} />
              </RiridaIconButton>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              <RoomActions room={room} isIn={!!channel} />
            </DropdownMenuContent>
          </DropdownMenu>
        )}
      </header>
      <p dir="auto">{description || roomAccess(t)[access_type]}</p>
      <div className="room-facts">
        {isArchived && <Badge variant="secondary">{t('Archived')}</Badge>}
        <Badge variant="outline">{label}</Badge>
        <Badge variant="outline">{member_count === 1 ? t('One member') : t('{0} members', member_count)}</Badge>
        {room.category && (
          <Badge variant="outline">
            <bdi>{room.category}</bdi>
          </Badge>
        )}
        {live_count > 0 && <Badge variant="destructive">{t('Live · {0}', live_count)}</Badge>}
        {live_count > 0 && channel && <LiveFaces channelId={channel_id} />}
      </div>
      <footer>
        {channel && (
          <Button variant="outline" size="sm" onClick={open}>
            {t('Open')}
          </Button>
        )}
        {channel &&
          !isArchived &&
          (isInside ? (
            <Button variant="outline" size="sm" onClick={() => void leaveCall()}>
              {t('Leave live')}
            </Button>
          ) : (
            <Button size="sm" onClick={talk}>
              {live_count > 0 ? t('Join live') : t('Start live')}
            </Button>
          ))}
        {isArchived && moderates && (
          <Button variant="outline" size="sm" onClick={() => void actions.restore(room)}>
            {t('Bring room back')}
          </Button>
        )}
        {!channel &&
          !isArchived &&
          (canJoin ? (
            <Button size="sm" onClick={() => void enter()}>
              {t('Join room')}
            </Button>
          ) : (
            <Button
              variant="outline"
              size="sm"
              disabled={hasAsked}
              onClick={() => void actions.requestAccess(room).then(setHasAsked)}
            >
              {hasAsked ? t('Access requested') : t('Request access')}
            </Button>
          ))}
      </footer>
    </li>
  )
}
