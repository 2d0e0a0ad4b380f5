import type { useText } from '#client/rooms/copy.ts'
import { RiridaHeadphones } from '#client/ui/icons/RiridaHeadphones.ts'
import { RiridaMegaphone } from '#client/ui/icons/RiridaMegaphone.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import type { RoomAccess, RoomType } from '#common/rooms/records.ts'

type Say = ReturnType<typeof useText>

/** What the types of rooms are called, with their icon and colour. */
export const roomTypes = (t: Say) =>
  ({
    TEXT: { label: t('Text Room'), icon: RiridaPlainChat, tone: '#14b8a6' },
    VOICE: { label: t('Voice Room'), icon: RiridaHeadphones, tone: '#6366f1' },
    MEETING: { label: t('Meeting Room'), icon: RiridaPlainMeet, tone: '#0ea5e9' },
    ANNOUNCEMENT: { label: t('Announcement'), icon: RiridaMegaphone, tone: '#f59e0b' },
  }) satisfies Record<RoomType, object>

export const roomAccess = (t: Say): Record<RoomAccess, string> => ({
  WORKSPACE: t('Workspace-wide'),
  TEAMS: t('Selected teams'),
  INVITE: t('Invite-only'),
})
