import { normalizeEmail } from '#common/access/principals.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

/** A person as some record has them: an account, a membership, or what another workspace tells. */
export interface PersonRecord {
  id?: string | null
  email?: string | null
  user_email?: string | null
  status?: string | null
  role_id?: string | null
  profile?: object | null
  is_active_workspace_member?: boolean
  is_interaction_member?: boolean
  partner_name?: string
  is_intern?: boolean
  is_email_only?: boolean
  has_logged_in?: boolean
  made_here?: boolean
  timezone?: string
  interaction_team_ids?: readonly string[]
}

/** The one way in which pickers, mentions and lists know a person of a workspace. */
export interface MemberDirectoryEntry {
  id: string
  /** In small letters: it tells one person from another. */
  email: string
  user_email: string
  role_id: string | null
  /** Never empty: who has no name goes by their address. */
  name: string
  full_name: string
  display_name: string
  avatar_url: string | null
  /** Such as Europe/Istanbul, if they have said so. */
  timezone?: string
  is_active_workspace_member?: boolean
  /** Belongs to it through a partner's workspace. */
  is_interaction_member?: true
  /** What that workspace is called. */
  partner_name?: string
  /** Reaches only what is shared with them. */
  is_intern?: true
  /** Is such a one, but for the mailboxes, which are there for no guest. */
  is_email_only?: true
  /** Somebody has made the account for them, and they have not come yet. */
  has_logged_in?: false
  /** The workspace itself has made the account, and can give it a new password. */
  made_here?: true
  /** The teams of that partner to which they belong. */
  interaction_team_ids?: readonly string[]
}

interface TeamMembers {
  member_emails?: readonly string[] | null
  memberEmails?: readonly string[] | null
}

export interface DirectorySources {
  workspaceMembers?: readonly PersonRecord[]
  memberships?: readonly PersonRecord[]
  workspaceMemberships?: readonly PersonRecord[]
  /** Only add names and pictures to those who are members. */
  users?: readonly PersonRecord[]
  teams?: readonly TeamMembers[]
  currentUser?: PersonRecord | null
  ownerEmail?: string
}

/** Who was only invited, or has left, is no member. */
const MEMBER_DIRECTORY_STATUSES = ['', 'active', 'accepted']

const pictureFields = [
  'avatar_url',
  'avatarUrl',
  'photo_url',
  'photoUrl',
  'image_url',
  'imageUrl',
  'image',
  'picture',
  'avatar',
  'profile_image',
  'profileImage',
]
const nameFields = ['first_name', 'last_name', 'full_name', 'display_name', 'name', 'profile']

type Fields = Record<string, unknown>
type MaybeRecord = object | null | undefined

export const firstText = (record: MaybeRecord, fields: readonly string[]) => {
  const values = (record ?? {}) as Fields
  return fields
    .map(field => values[field])
    .find((value): value is string => typeof value === 'string' && !!value.trim())
}
export const profileOf = (record: MaybeRecord) => (record as { profile?: object | null } | null | undefined)?.profile
const emailOf = (record: PersonRecord) => normalizeEmail(record.email) || normalizeEmail(record.user_email)

export function memberDisplayName(user: MaybeRecord, member: MaybeRecord, email: string) {
  const [first, second] = [(user ?? {}) as Fields, (member ?? {}) as Fields]
  return userDisplayName(Object.fromEntries(nameFields.map(field => [field, first[field] || second[field]])), email)
}

export function memberAvatarUrl(user: MaybeRecord, member?: MaybeRecord): string | null {
  for (const record of [user, profileOf(user), member, profileOf(member)]) {
    const picture = firstText(record, pictureFields)
    if (picture) return picture
  }
  return null
}

const dictionary = new Intl.Collator()

/** One entry for each person, from all that is known of them. What comes later in `sources` wins. */
export function mergeMemberDirectory(sources: DirectorySources): MemberDirectoryEntry[] {
  const { workspaceMembers = [], memberships = [], workspaceMemberships = [], users = [], teams = [] } = sources
  const { currentUser, ownerEmail } = sources
  const isIn = (email: string | null | undefined): PersonRecord => ({ user_email: email, status: 'active' })
  const ownEmail = currentUser?.email || currentUser?.user_email
  const listed = [
    ...workspaceMembers,
    ...memberships,
    ...workspaceMemberships,
    ...[...new Set(teams.flatMap(({ member_emails, memberEmails }) => member_emails ?? memberEmails ?? []))].map(isIn),
    ...(ownerEmail ? [isIn(ownerEmail)] : []),
    ...(ownEmail ? [{ ...currentUser, ...isIn(ownEmail) }] : []),
  ]
  const members = new Map<string, PersonRecord>()
  for (const record of listed) {
    const email = normalizeEmail(record.user_email) || normalizeEmail(record.email)
    if (!email || !MEMBER_DIRECTORY_STATUSES.includes((record.status ?? '').trim().toLowerCase())) continue
    members.set(email, { ...members.get(email), ...record, email, user_email: email })
  }

  const userOf = new Map(users.map(user => [emailOf(user), user]))
  const entries = [...members].map(([email, member]): MemberDirectoryEntry => {
    const user = userOf.get(email)
    const name = memberDisplayName(user, member, email)
    return {
      id: user?.id || member.id || email,
      email,
      user_email: email,
      role_id: roleOf(member) ?? roleOf(user) ?? null,
      name,
      full_name: name,
      display_name: name,
      avatar_url: memberAvatarUrl(user, member),
      ...(typeof member.is_active_workspace_member === 'boolean' && {
        is_active_workspace_member: member.is_active_workspace_member,
      }),
      ...(member.is_interaction_member === true && { is_interaction_member: true }),
      ...(member.timezone && { timezone: member.timezone }),
      ...(member.partner_name && { partner_name: member.partner_name }),
      ...(member.is_intern === true && { is_intern: true }),
      ...(member.is_email_only && { is_email_only: true }),
      ...(member.has_logged_in === false && { has_logged_in: false }),
      ...(member.made_here && { made_here: true }),
      ...(Array.isArray(member.interaction_team_ids) && { interaction_team_ids: member.interaction_team_ids }),
    }
  })
  return entries.sort(
    (one, other) => dictionary.compare(one.name, other.name) || dictionary.compare(one.email, other.email),
  )
}

const roleOf = (record: MaybeRecord) => firstText(record, ['role_id', 'roleId'])
