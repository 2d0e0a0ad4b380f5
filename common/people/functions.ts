import type { Absence } from '#common/attendance/leave/functions.ts'
import type { Availability } from '#common/attendance/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A person of a workspace, as everybody there sees them. */
export interface DirectoryMember {
  id: string
  email: string
  full_name: string
  avatar_url: string
  role_id: string
  status: string
  is_active_workspace_member: boolean
  is_intern: boolean
  is_email_only?: true
  /** False for accounts that a workspace has made, until the person comes. */
  has_logged_in: boolean
  /** This workspace has made the account. */
  made_here?: boolean
  /** Belongs to a partner's workspace, of this name, and to these of its teams here. */
  is_interaction_member?: boolean
  partner_name?: string
  interaction_team_ids?: string[]
}

export interface MemberDirectory {
  members: DirectoryMember[]
  /** As what people belong to the workspace, as far as the caller may know. */
  memberships: Pick<RecordOf<'WorkspaceMembership'>, 'id' | 'user_id' | 'user_email' | 'role_id' | 'status'>[]
  roles: RecordOf<'Role'>[]
  teams: RecordOf<'Team'>[]
}

/** Who is in a workspace, and as what. Those who have left are in it only if they are asked for. */
export const getMemberDirectory = read<
  (input: { workspace_id: string; include_inactive?: boolean }) => MemberDirectory
>({ isAccountWide: true })

export interface PresenceEntry {
  isOnline: boolean
  /** Missing for somebody who has not been here yet. */
  lastSeenAt?: string
  /** Wants to be left in peace for now. */
  isFocused?: boolean
  /** Is on leave now. */
  leave?: Absence
  /** What they say of themselves. Missing while they are simply available. */
  availability?: Availability
  note?: string | null
}

/** Who of these people is here now. `userIds` are their addresses, with commas between them. */
export const getUserPresence = read<
  (input: { workspaceId: string; userIds: string }) => { presence: Record<string, PresenceEntry> }
>({ isAccountWide: true, staleIfError: false })

/**
 * The name by which people find the caller from other workspaces, without the @ before it. With a `handle` it becomes
 * that, as far as the server takes it.
 */
export const messengerProfile = change<(input: { handle?: string }) => { profile: { handle: string } }>({
  isRead: ({ handle }) => handle === undefined,
  cooldownMs: 0,
})
