import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Somebody for whom an account is made. */
export interface NewMember {
  email: string
  full_name?: string
  role_id?: string
  member_type?: string
}

interface NewMembers {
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
