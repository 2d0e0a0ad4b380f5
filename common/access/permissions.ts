/** What a person may do, by canonical key, such as "tasks.edit". "*" stands for everything. */
export type Permissions = Record<string, boolean>

/** Roles and memberships were written in several generations of names. What is missing here is canonical itself. */
export const PERMISSION_ALIASES: Readonly<Record<string, readonly string[]>> = {
  'workspace.manage': ['workspace.settings.manage'],
  'settings.manage': ['workspace.settings.manage'],
  can_manage_members: ['members.manage'],
  'member.manage': ['members.manage'],
  manage_users: ['members.manage'],
  'members.manage': ['members.manage'],
  workspace_permissions: ['roles.manage'],
  invite_members: ['members.invite'],
  manage_teams: ['teams.manage'],
  'automation.manage': ['automations.manage'],
  can_manage_automations: ['automations.manage'],
  'space.manage': ['spaces.manage'],
  can_create_spaces: ['spaces.manage'],
  create_spaces: ['spaces.manage'],
  can_delete_spaces: ['spaces.delete'],
  'list.manage': ['lists.manage'],
  can_manage_lists: ['lists.manage'],
  can_create_lists: ['lists.manage'],
  'form.manage': ['forms.manage'],
  can_manage_custom_fields: ['fields.manage'],
  manage_custom_fields: ['fields.manage'],
  custom_fields_manage: ['fields.manage'],
  'custom-fields.manage': ['fields.manage'],
  can_manage_statuses: ['statuses.manage'],
  manage_statuses: ['statuses.manage'],
  edit_statuses: ['statuses.manage'],
  custom_statuses_manage: ['statuses.manage'],
  'custom-statuses.manage': ['statuses.manage'],
  can_manage_tags: ['tags.manage'],
  manage_tags: ['tags.manage'],
  edit_tags: ['tags.manage'],
  add_email_accounts: ['email.connect'],
  send_email_razuvidi: ['email.send'],
  can_create_tasks: ['tasks.create'],
  can_delete_tasks: ['tasks.delete'],
  can_view_all_tasks: ['tasks.view_all'],
  can_export_data: ['data.export'],
  'task.read': ['tasks.view'],
  'tasks.read': ['tasks.view'],
  'task.write': ['tasks.create', 'tasks.edit'],
  'tasks.write': ['tasks.create', 'tasks.edit'],
  'task.manage': ['tasks.create', 'tasks.edit', 'tasks.delete', 'tasks.view_all'],
  'task.comment.write': ['comments.create'],
  'comment.write': ['comments.create'],
  delete_items: ['tasks.delete', 'lists.delete', 'spaces.delete', 'fields.delete'],
}

export function canonicalPermissionKeys(key: string | null | undefined): readonly string[] {
  const trimmed = (key ?? '').trim()
  return Object.hasOwn(PERMISSION_ALIASES, trimmed) ? PERMISSION_ALIASES[trimmed]! : [trimmed]
}

/** Reads permissions in whichever form they were stored: a list of granted keys, or a map from key to yes or no. */
export function normalizePermissions(stored: unknown): Permissions {
  if (!stored || typeof stored !== 'object') return {}
  const isList = Array.isArray(stored)
  if (isList && stored.includes('*')) return { '*': true }
  const entries = isList ? stored.map(key => [String(key ?? ''), true] as const) : Object.entries(stored)
  return Object.fromEntries(
    entries.flatMap(([key, isGranted]) =>
      canonicalPermissionKeys(key).flatMap(canonical => (canonical ? [[canonical, Boolean(isGranted)]] : [])),
    ),
  )
}

/** The form in which permissions are stored. */
export function listGrantedPermissions(permissions: Permissions): string[] {
  if (permissions['*']) return ['*']
  const granted = Object.keys(permissions).filter(key => permissions[key])
  return [...new Set(granted.flatMap(canonicalPermissionKeys))].filter(Boolean).toSorted()
}

/** What no role gives, "everything" included: it is asked for what the server alone reads. */
export const NOBODYS = 'nobodys'

export const hasPermission = (permissions: Permissions, key: string) =>
  key !== NOBODYS && (permissions['*'] === true || permissions[key] === true)

export const hasAnyPermission = (permissions: Permissions, keys: readonly string[]) =>
  keys.some(key => hasPermission(permissions, key))
