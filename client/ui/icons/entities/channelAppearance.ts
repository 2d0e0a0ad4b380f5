import { automaticColor } from '#client/ui/icons/entities/entityColors.ts'
import { initialsOf } from '#client/ui/icons/entities/initialsOf.ts'

export interface Channel {
  id?: string | null
  name?: string | null
  icon?: string | null
  channel_icon?: string | null
  icon_key?: string | null
  icon_background_color?: string | null
  channel_kind?: string | null
  kind?: string | null
  is_subject?: boolean | null
}

/** Short names that channels may keep instead of an icon's own. */
const CHANNEL_ICON_KEY_ALIASES: Readonly<Record<string, string>> = {
  hash: 'Hash',
  chat: 'MessageCircle',
  message: 'MessageSquare',
  folder: 'Folder',
  folder_open: 'FolderOpen',
  team: 'UsersRound',
  lock: 'LockKeyhole',
  pin: 'Pin',
  star: 'Star',
  bell: 'Bell',
  flag: 'Flag',
  calendar: 'Calendar',
}

export const resolveChannelIconKey = (value: string) => CHANNEL_ICON_KEY_ALIASES[value] ?? value

/** A heading in the list of conversations, with others under it. */
export const isSubjectChannel = (channel: Channel) =>
  (channel.channel_kind ?? channel.kind)?.toUpperCase() === 'SUBJECT' || !!channel.is_subject

export const ownBackground = ({ icon_background_color: color }: Channel) =>
  color && /^#[\da-f]{6}$/i.test(color) ? color : undefined

export interface ChannelIconAppearance {
  color: string
  /** The colour that it has without a choice. */
  automatic: string
  section: boolean
  /** The icon that somebody chose. */
  custom: string
  /** The icon to draw, or empty where the initials stand. */
  icon: string
  initials: string
}

export function resolveChannelAppearance(channel: Channel, expanded = false): ChannelIconAppearance {
  const automatic = automaticColor(channel.id || channel.name || '')
  const section = isSubjectChannel(channel)
  const stored = (channel.icon ?? channel.channel_icon ?? channel.icon_key ?? '').trim()
  const custom = section && /^folder(_open)?$/.test(stored) ? '' : resolveChannelIconKey(stored)
  const icon = custom || (section ? (expanded ? 'FolderOpen' : 'Folder') : '')
  return {
    color: ownBackground(channel) ?? automatic,
    automatic,
    section,
    custom,
    icon,
    initials: icon ? '' : initialsOf(channel.name),
  }
}
