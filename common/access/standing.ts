import { hasAnyPermission, normalizePermissions, type Permissions } from '#common/access/permissions.ts'
import { EVERYONE, normalizeEmail, principalKey } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'

/** What the server knows of a person in a workspace. */
export interface Standing {
  /** What the person holds in the workspace and its open places. Guests and interns hold nothing. */
  standing: Level | null
  isOwner: boolean
  permissions: Permissions
  /** All names under which grants can mean this person. */
  principals: string[]
}

interface Belonging {
  workspace: { id: string; owner_email: string }
  membership: {
    user_email: string
    status: string
    role_id?: string | null
    member_type?: string | null
    permissions?: unknown
    access_mode?: string | null
  }
  /** The role that the membership names, or nothing if it is gone. */
  role?: { id: string; role_type?: string | null; preset?: string | null; permissions?: unknown } | null
  /** The ids of the person's teams in this workspace. */
  teams?: string[]
}

const word = (text: string | null | undefined) => (text ?? '').trim().toLowerCase()

/** Memberships and roles of these types reach what is shared with them, and nothing else. */
export const isOutsideType = (type: string | null | undefined) =>
  ['guest', 'intern', 'interaction'].includes(word(type))

export const isJoined = (status: string | null | undefined) => ['active', 'accepted'].includes(word(status))

/** With one of these a person could let themselves in everywhere, so they may as well manage what is open. */
const managing = ['members.manage', 'roles.manage', 'sharing.manage']

/** A membership for nothing but e-mail. */
export const EMAIL_ONLY = {
  accessMode: 'EMAIL_ONLY',
  permissions: ['email.read', 'email.send', 'email.sync', 'email.modify', 'email.connect'],
}

/**
 * Who a person is in a workspace, or null if they do not belong to it.
 *
 * This is what the server goes by. `computeWorkspaceAccess` decides what the screens offer, and also takes roles by
 * their names, since older ones have nothing else: a role called "Product owner" shows its people an owner's screens.
 * Here a name counts for nothing, because whoever may name a role could otherwise make themselves the owner.
 */
export function standingOf({ workspace, membership, role, teams = [] }: Belonging): Standing | null {
  const email = normalizeEmail(membership.user_email)
  const isOwner = email !== '' && email === normalizeEmail(workspace.owner_email)
  if (!isOwner && !isJoined(membership.status)) return null

  const permissions = { ...normalizePermissions(role?.permissions), ...normalizePermissions(membership.permissions) }
  const principals = [
    principalKey('USER', email),
    EVERYONE,
    ...(role ? [principalKey('ROLE', role.id)] : []),
    ...teams.map(team => principalKey('TEAM', team)),
  ]
  if (isOwner) return { standing: 'MANAGE', isOwner, permissions: { '*': true }, principals }
  if (membership.access_mode?.trim() === EMAIL_ONLY.accessMode)
    return { standing: null, isOwner, permissions: normalizePermissions(EMAIL_ONLY.permissions), principals: [] }

  const isOutsider =
    [membership.member_type, role?.role_type, role?.preset].some(isOutsideType) ||
    permissions['intern.restricted'] === true ||
    // Nobody knows what a role allowed that is gone.
    (!!membership.role_id && role?.id !== membership.role_id)
  if (isOutsider) return { standing: null, isOwner, permissions, principals }
  return { standing: hasAnyPermission(permissions, managing) ? 'MANAGE' : 'EDIT', isOwner, permissions, principals }
}
