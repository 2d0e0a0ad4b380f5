import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Somebody for whom an account is made. */
export interface NewMember {
  email: string
  full_name?: string
  role_id?: string
  member_type?: string
}

export interface NewMembers {
  workspaceId: string
  users: NewMember[]
  /** For those who name none. */
  role_id?: string
  member_type?: string
  /** Refuses people who have an account already, instead of inviting them. */
  require_new_account?: boolean
}

/**
 * Makes accounts for people, who sign in with the workspace's starting password and then choose their own. Who has an
 * account already gets an invitation instead, and is not in the answer.
 */
export const createWorkspaceUsers = change<
  (input: NewMembers) => {
    memberships: RecordOf<'WorkspaceMembership'>[]
    users: { id: string; email: string; full_name: string }[]
  }
>()

/**
 * Gives a member another role, which is for the owner to decide, or ends their access. Their membership stays, so that
 * their name stays on their work and an invitation brings them back.
 */
export const manageMembership = change<
  (input: { workspace_id: string; membership_id: string; action: 'change_role' | 'remove'; role_id?: string }) => {
    membership: RecordOf<'WorkspaceMembership'>
  }
>()

/**
 * Lets a member do all that their role allows (FULL), or nothing but read and write e-mail. For the owner to decide. If it is no
 * longer what the caller expected, somebody else has decided.
 */
export const setMembershipAccess =
  change<
    (input: {
      workspace_id: string
      membership_id: string
      access_mode: AccessMode
      expected_access_mode: AccessMode
    }) => { membership: RecordOf<'WorkspaceMembership'> }
  >()
type AccessMode = 'FULL' | 'EMAIL_ONLY'

/** Makes a team, with a channel for its people. */
export const createTeam =
  change<(input: { name: string; member_emails?: string[]; leader_emails?: string[] }) => RecordOf<'Team'>>()

/** People who are added to something, and others who are taken out: two who change it at once undo nothing of each other. */
export interface PeopleChange {
  add?: string[]
  remove?: string[]
}

/** Changes a team. Whoever leads it belongs to it. */
export const updateTeam =
  change<
    (input: { team_id: string; name?: string; members?: PeopleChange; leaders?: PeopleChange }) => RecordOf<'Team'>
  >()

/** Deletes a team. Nobody reads its channel until somebody brings it back. */
export const deleteTeam = change<(input: { team_id: string }) => { id: string }>()

/** What a member may do beside what their role allows: all of it, each time. For the owner to decide. */
export const updateMembershipPermissions = change<
  (input: { workspace_id: string; membership_id: string; permissions: string[] }) => {
    membership: RecordOf<'WorkspaceMembership'>
  }
>()

/** Takes the caller into a workspace that has invited them by their address. */
export const acceptWorkspaceInvite =
  change<(input: { workspaceId: string; inviteId: string }) => { workspace: RecordOf<'Workspace'> }>()

/** Ends an invitation, whether it was mailed to somebody or is a link for whoever holds it. */
export const withdrawInvitation = change<(input: { workspace_id: string; invite_id: string }) => { id: string }>()
