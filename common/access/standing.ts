import { hasAnyPermission, normalizePermissions, type Permissions } from '#common/access/permissions.ts'
import { EVERYONE, normalizeEmail, principalKey } from '#common/access/principals.ts'
import type { Level } from '#common/access/reach.ts'

/** What the server knows of a person in a workspace. */
export interface Standing {
  /** What the person holds in the workspace and its open places. Guests and interns hold nothing. */
  standing: Level | null
  isOwner: boolean
  /** Also those that nobody gave by name, because they go with others or with being a member. */
  permissions: Permissions
  /** All names under which grants can mean this person. */
  principals: string[]
  /** Belongs to a partner's workspace, and reaches nothing here but what was opened to them. */
  isPartner?: true
  /** Nothing of that may change for now, whoever has opened it to them. */
  isSuspended?: boolean
}

interface Belonging {
  workspace: { owner_email: string; restrict_member_deletion?: boolean | null }
  membership: {
    user_email: string
    status: string
    role_id?: string | null
    member_type?: string | null
    permissions?: unknown
    access_mode?: string | null
  }
  /** The role that the membership names, or nothing if it is gone. */
  role?: {
    id: string
    role_type?: string | null
    preset?: string | null
    permissions?: unknown
    field_permissions?: Permissions | null
    task_edit_configured?: boolean | null
  } | null
  /** The ids of the person's teams in this workspace. */
  teams?: string[]
}

const word = (text: string | null | undefined) => (text ?? '').trim().toLowerCase()

/** Memberships and roles of these types reach what is shared with them, and nothing else. */
export const isOutsideType = (type: string | null | undefined) =>
  ['guest', 'intern', 'interaction'].includes(word(type))

export const isJoined = (status: string | null | undefined) => ['active', 'accepted'].includes(word(status))

/** With one of these a person could let themselves in everywhere, so they may as well manage what is open. */
export const MANAGING = ['members.manage', 'roles.manage', 'sharing.manage']

/** What else comes with managing people or their permissions. */
const administering = [
  'members.invite',
  'teams.manage',
  'sharing.manage',
  'automations.manage',
  'spaces.manage',
  'spaces.delete',
  'lists.manage',
  'lists.delete',
  'tasks.edit',
  'tasks.delete',
  'fields.manage',
  'fields.delete',
  'statuses.manage',
  'tags.manage',
  'rollcall.settings.manage',
]
const deleting = administering.filter(key => key.endsWith('.delete'))

const ofMembers = ['*', 'custom_roles', 'importing', 'view_team_timesheets']
/** Permissions for the workspace itself, and for apps that are closed to people from outside. */
const isOfMembers = (key: string) =>
  ofMembers.includes(key) ||
  /^(workspace|members|roles|teams|sharing|automations|forms|crm|email|data|rollcall|focus)\./.test(key)

/** What is left of permissions to a guest. */
export const forGuests = (permissions: Permissions): Permissions =>
  Object.fromEntries(Object.entries(permissions).filter(([key]) => !isOfMembers(key)))

const allOf = (keys: string[], isGranted: boolean): Permissions => Object.fromEntries(keys.map(key => [key, isGranted]))

/** The permissions of a member, with all that follows from them. */
function completed(permissions: Permissions, workspace: Belonging['workspace'], role: Belonging['role']): Permissions {
  const isAdministrator = hasAnyPermission(permissions, ['members.manage', 'roles.manage'])
  const isAdmin = permissions['*'] === true || [role?.role_type, role?.preset].some(type => word(type) === 'admin')
  // Members edit tasks without any permission for it, until somebody decides about it.
  const isTaskEditOpen = role?.task_edit_configured !== true && permissions['tasks.edit'] !== false
  return {
    ...permissions,
    'email.read': true,
    'tasks.edit': isTaskEditOpen || hasAnyPermission(permissions, ['tasks.edit', 'can_edit_tasks']),
    'lists.manage': hasAnyPermission(permissions, ['lists.manage', 'spaces.manage']),
    ...(isAdministrator && allOf(administering, true)),
    ...(workspace.restrict_member_deletion === true && !isAdmin && allOf(deleting, false)),
  }
}

/** A membership for nothing but e-mail. */
export const EMAIL_ONLY = {
  accessMode: 'EMAIL_ONLY',
  permissions: ['email.read', 'email.send', 'email.sync', 'email.modify', 'email.connect'],
}

/** Guests, and those with email alone, have no calendar there and no meetings of their own. */
export const hasMeetings = ({ standing, permissions }: Pick<Standing, 'standing' | 'permissions'>) =>
  !!standing || permissions['intern.restricted'] === true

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

  const permissions: Permissions = {
    ...normalizePermissions(role?.permissions),
    ...normalizePermissions(membership.permissions),
  }
  const principals = [
    principalKey('USER', email),
    EVERYONE,
    ...(role ? [principalKey('ROLE', role.id)] : []),
    ...teams.map(team => principalKey('TEAM', team)),
  ]
  if (isOwner) return { standing: 'MANAGE', isOwner, permissions: { '*': true }, principals }
  if (membership.access_mode?.trim() === EMAIL_ONLY.accessMode)
    return { standing: null, isOwner, permissions: normalizePermissions(EMAIL_ONLY.permissions), principals: [] }

  // Nobody knows what a role allowed that is gone.
  if (membership.role_id && role?.id !== membership.role_id)
    return { standing: null, isOwner, permissions: {}, principals }

  const types = [membership.member_type, role?.role_type, role?.preset]
  // One mark for all interns, whether their role has it or is only of that type.
  if (types.some(type => word(type) === 'intern')) permissions['intern.restricted'] = true
  // Whatever somebody has ticked for a guest.
  if (types.some(isOutsideType) || permissions['intern.restricted'])
    return {
      standing: null,
      isOwner,
      permissions: forGuests(permissions),
      principals,
    }
  return {
    standing: hasAnyPermission(permissions, MANAGING) ? 'MANAGE' : 'EDIT',
    isOwner,
    permissions: { ...completed(permissions, workspace, role), ...role?.field_permissions },
    principals,
  }
}

/**
 * Who somebody is in the workspace of a partner, in these teams there, or null if they do not belong to their own any more.
 * Whatever is for everybody there is not for them.
 */
export function partnerStandingOf({ teams = [], ...own }: Omit<Belonging, 'workspace'>): Standing | null {
  const person = standingOf({ ...own, workspace: { owner_email: '' } })
  if (!person?.principals.length) return null
  return {
    standing: null,
    isOwner: false,
    // What somebody may do with tasks in their own workspace, they may also do with those that a partner opens to them.
    permissions: {
      'tasks.edit': hasAnyPermission(person.permissions, ['tasks.edit']),
      'intern.restricted': person.permissions['intern.restricted'] === true, // who may do everything is no intern
    },
    principals: [
      principalKey('USER', normalizeEmail(own.membership.user_email)),
      ...teams.map(team => principalKey('TEAM', team)),
    ],
    isPartner: true,
  }
}
