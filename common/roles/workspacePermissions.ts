import { PERMISSION_CATALOGUE, type PermissionGroup } from '#common/access/permissionCatalogue.ts'
import { canonicalPermissionKeys } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { roleLevelOf, roleStanding } from '#common/roles/roleLevels.ts'

/** A switch for each role level. Its key can stand for several that the server asks for: see PERMISSION_ALIASES. */
export interface WorkspacePermission {
  key: string
  title: string
  description: string
  /** Can be limited to what people have created themselves. */
  supportsOnlyIfCreated?: boolean
}

export const INVITE_PERMISSIONS = [
  {
    key: 'invite_members',
    title: 'Invite Members',
    description: 'Gives permission to invite members to the Workspace.',
  },
  { key: 'invite_guests', title: 'Invite Guests', description: 'Gives permission to invite guests to the Workspace.' },
  {
    key: 'invite_limited_members',
    title: 'Invite Limited Members',
    description: 'Gives permission to invite limited members to the Workspace.',
  },
] as const satisfies readonly WorkspacePermission[]

/** What the settings let an owner switch for each role level. */
export const WORKSPACE_PERMISSION_GROUPS = [
  {
    title: 'MANAGE ACTIONS',
    actions: [
      { key: 'manage_users', title: 'Manage Users', description: 'View/manage members and invitations.' },
      { key: 'manage_teams', title: 'Manage Teams', description: 'Create/edit/remove teams and team members.' },
      { key: 'git', title: 'Git', description: 'Use Git related features in workspace tasks.' },
      { key: 'edit_statuses', title: 'Edit Statuses', description: 'Create/edit/delete statuses.' },
      { key: 'manage_tags', title: 'Manage Tags', description: 'Create/edit/delete tags.' },
      {
        key: 'send_email_razuvidi',
        title: 'Send Email',
        description: 'Send email from the workspace.',
      },
      {
        key: 'add_email_accounts',
        title: 'Add Email Accounts',
        description: 'Add authorized email accounts.',
      },
    ],
  },
  {
    title: 'CUSTOM FIELDS',
    actions: [
      { key: 'manage_custom_fields', title: 'Manage Custom Fields', description: 'Create/edit/delete custom fields.' },
      {
        key: 'pinned_custom_fields',
        title: 'Pinned Custom Fields',
        description: 'Pin custom fields across workspace.',
      },
    ],
  },
  {
    title: 'CREATE AND DELETE ACTIONS',
    actions: [
      { key: 'custom_roles', title: 'Custom Roles', description: 'Create/edit/delete custom roles.' },
      { key: 'create_spaces', title: 'Create Spaces', description: 'Create spaces in workspace.' },
      { key: 'create_views', title: 'Create Views', description: 'Create and edit views on locations.' },
      {
        key: 'delete_items',
        title: 'Delete Items',
        description: 'Delete items in workspace.',
        supportsOnlyIfCreated: true,
      },
    ],
  },
  {
    title: 'WORKSPACE ACTIONS',
    actions: [
      { key: 'exporting', title: 'Exporting', description: 'Export via workspace export settings.' },
      { key: 'importing', title: 'Importing', description: 'Import tasks/workspace data.' },
      {
        key: 'workspace_integrations',
        title: 'Workspace Integrations',
        description: 'Setup third-party workspace integrations.',
      },
      {
        key: 'focus.policy.manage',
        title: 'Manage Focus interruption rules',
        description: 'Choose who can request urgent contact during Focus.',
      },
      {
        key: 'workspace_permissions',
        title: 'Workspace Permissions',
        description: 'Change workspace-level permissions.',
      },
      { key: 'view_audit_logs', title: 'View Audit Logs', description: 'View workspace audit logs.' },
      {
        key: 'personal_api_tokens',
        title: 'Personal API Tokens',
        description: 'Use personal API token in workspace.',
      },
    ],
  },
  {
    title: 'TIME TRACKING ACTIONS',
    actions: [
      {
        key: 'view_team_timesheets',
        title: 'View Team Timesheets',
        description: 'View timesheets for other members.',
      },
    ],
  },
  {
    title: 'AI ACTIONS',
    actions: [
      {
        key: 'create_super_agents',
        title: 'Create Super Agents',
        description: 'Create super agents for workspace automations.',
      },
    ],
  },
] as const satisfies readonly { title: string; actions: readonly WorkspacePermission[] }[]

/** One of all these, with its texts as they stand here: screens translate them. */
export type MatrixPermission =
  | (typeof INVITE_PERMISSIONS)[number]
  | (typeof WORKSPACE_PERMISSION_GROUPS)[number]['actions'][number]

/**
 * The keys that the server asks for. Screens offer no others, since a switch must do what it says: whoever builds what
 * another one allows asks for it there (`may` on the server), and adds it here.
 */
const inUse = new Set([
  'workspace.settings.manage',
  'roles.manage',
  'custom_roles',
  'members.manage',
  'members.invite',
  'invite_limited_members',
  'invite_guests',
  'teams.manage',
  'sharing.manage',
  'spaces.manage',
  'spaces.delete',
  'lists.manage',
  'lists.delete',
  'create_views',
  'tasks.edit',
  'tasks.delete',
  'fields.manage',
  'fields.delete',
  'statuses.manage',
  'tags.manage',
  'data.export',
  'importing',
  'docs.manage',
  'meet.manage',
  'remote.manage',
  'automations.manage',
  'rollcall.settings.manage',
  'view_team_timesheets',
  'focus.policy.manage',
  'crm.access',
  'crm.revenue',
  'crm.campaigns',
  'email.connect',
  'email.send',
  'intern.restricted',
])
const isInUse = ({ key }: { key: string }) => canonicalPermissionKeys(key).every(each => inUse.has(each))

/** All that the dialog of a role offers. */
export const offeredPermissions: readonly PermissionGroup[] = PERMISSION_CATALOGUE.flatMap(group => {
  const items = group.items.filter(isInUse)
  return items.length ? [{ ...group, items }] : []
})

/** How many of them a role allows. */
export function countPermissions(role: Pick<RecordOf<'Role'>, 'preset' | 'permissions'>) {
  const { permissions } = roleStanding(role)
  return offeredPermissions.flatMap(({ items }) => items).filter(({ key }) => permissions[key]).length
}

/** All that the settings offer for each role level. */
export const offeredActions = WORKSPACE_PERMISSION_GROUPS.map(({ title, actions }) => ({
  title,
  actions: (actions as readonly MatrixPermission[]).filter(isInUse),
}))

/** What somebody needs to invite people to a role. */
export const invitePermissionFor = (role: Pick<RecordOf<'Role'>, 'preset' | 'permissions'>) =>
  ({
    guest: 'invite_guests',
    limited_member: 'invite_limited_members',
    member: 'members.invite',
    admin: 'members.invite',
  })[roleLevelOf(role)]
