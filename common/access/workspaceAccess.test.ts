/*
 * Checks what the screens offer a person: which apps open, which flags are set and which app a
 * page belongs to. Most tests start from one ordinary member, built by `accessWith`, and state
 * only what differs. The results are compared with fixed lists and, for the management flags, also
 * with what `standingOf` allows on the server, so a rule changed on one side alone shows up here.
 */
import { expect, test } from 'vitest'
import { APP_CATALOGUE, appIdForPage, localizedApp } from '#common/access/apps.ts'
import { type AccessSettings, hasWorkspaceAppAccess } from '#common/access/identities.ts'
import { hasPermission } from '#common/access/permissions.ts'
import { standingOf } from '#common/access/standing.ts'
import { type AccessInput, computeWorkspaceAccess, type WorkspaceAccess } from '#common/access/workspaceAccess.ts'

const settings: AccessSettings = {
  platformAdminEmails: ['root@example.com'],
  staffWorkspaceId: 'staff',
  previewEmails: ['ada@example.com', 'bea@example.com'],
  operatorRolesWithApps: ['sales'],
}
const workspace = { id: 'w', owner_email: 'olga@example.com', hr_approver_emails: ['HR@example.com'] }

/**
 * Each part is laid over its default key by key, so a row names just the fields that differ. A
 * nested value such as `permissions` is replaced whole.
 */
interface Changes {
  workspace?: object
  user?: object
  membership?: object
  role?: object
  apps?: AccessInput['workspaceApps']
}

/** What Ada may do, a member who sees previews, but for what is said to be different. */
function accessWith({ user, membership, role, apps, ...changes }: Changes = {}) {
  const signedIn = { id: '1', email: 'ada@example.com', ...user }
  // The membership follows the address of the user. With a fixed one, a row that changes the user
  // would pair them with somebody else's membership.
  const held = { workspace_id: 'w', user_email: signedIn.email, status: 'active', role_id: 'r', ...membership }
  return computeWorkspaceAccess(
    {
      workspace: { ...workspace, ...changes.workspace },
      user: signedIn,
      membership: held,
      roleRecord: { id: 'r', workspace_id: 'w', name: 'Member', permissions: [], ...role },
      workspaceApps: apps,
    },
    settings,
  )
}

const apps = [...new Set([...APP_CATALOGUE.map(({ id }) => id), 'forms', 'automations', 'riridaStaff'])]
/**
 * `filter` calls `canAccessApp` on its own, so that function must work without `this`.
 */
const appsOf = (access: WorkspaceAccess) => apps.filter(access.canAccessApp)
/**
 * What a plain member has with or without previews. Taking away the previews costs such a member
 * `email` alone, as the first two rows show.
 */
const inside = ['chat', 'documents', 'home', 'support', 'clips', 'remote', 'meet', 'calendar', 'vault', 'rollcall']
const forIntern = ['chat', 'home', 'support', 'clips', 'remote', 'meet', 'calendar', 'vault']

// Apps can be switched off under `code` or `app_key`. Without the office, `forms` and `rollcall`
// go too, but `home` stays although it is switched off in the same row. Guests get no `meet` or
// `calendar`, and `vault` only if they had one before.
test.for<[string, Changes, string[]]>([
  ['a member', {}, [...inside, 'email', 'office', 'forms', 'automations']],
  [
    'a member who sees no previews',
    { user: { email: 'cem@example.com' } },
    [...inside, 'office', 'forms', 'automations'],
  ],
  ['a guest', { role: { name: 'Guest' } }, ['chat', 'documents', 'home', 'support', 'clips', 'remote']],
  [
    'a guest who kept passwords here before',
    { role: { name: 'Guest' }, user: { has_vault: true } },
    ['chat', 'documents', 'home', 'support', 'clips', 'remote', 'vault'],
  ],
  ['an intern', { role: { name: 'Trainee', role_type: 'intern' } }, forIntern],
  [
    'an intern who approves leave',
    { role: { name: 'intern' }, user: { email: 'hr@example.com' } },
    [...forIntern, 'rollcall'],
  ],
  [
    'a workspace without the office, which takes forms and attendance along',
    {
      apps: [
        { code: 'office', is_enabled: false },
        { app_key: 'home', is_enabled: false },
      ],
    },
    [...inside.filter(app => app !== 'rollcall'), 'email', 'automations'],
  ],
  [
    'a member for e-mail alone',
    { membership: { rawData: { access_mode: 'EMAIL_ONLY' } } },
    ['chat', 'support', 'email'],
  ],
  [
    'an administrator of the platform',
    { user: { role: 'SUPER_ADMIN' } },
    ['support', 'platformAdmin', 'bugReports', 'riridaStaff'],
  ],
])('%s uses these apps', ([, changes, expected]) => {
  // Both sides are sorted, so the order of the catalogue does not matter, but one app too many
  // fails like one too few.
  expect(appsOf(accessWith(changes)).toSorted()).toEqual(expected.toSorted())
})

// A star opens the CRM only for a member who sees previews, whose membership names that very role,
// and from whom `crm.access` was not taken by name. An explicit `false` outweighs the star.
test.for<[string, Changes, boolean]>([
  ['by the permission', { role: { permissions: ['crm.access'] } }, true],
  ['by a star', { role: { permissions: ['*'] } }, true],
  [
    'not by a star if it is taken away',
    { role: { permissions: ['*'] }, membership: { permissions: { 'crm.access': false } } },
    false,
  ],
  ['not if the role is another', { role: { id: 'other', permissions: ['*'] } }, false],
  ['not as a partner', { role: { permissions: ['*'] }, membership: { member_type: 'INTERACTION' } }, false],
  ['not without seeing previews', { role: { permissions: ['*'] }, user: { email: 'cem@example.com' } }, false],
  ['as the owner', { workspace: { owner_email: 'ada@example.com' } }, true],
])('the CRM opens: %s', ([, changes, expected]) => {
  expect(accessWith(changes).canAccessApp('crm')).toBe(expected)
})

test('the owner counts by address, and opens what is for owners only as an active member', () => {
  const owner = { workspace: { owner_email: 'Ada@example.com' }, role: { name: 'intern' } }
  // Being the owner by address beats the tier that a role name would give, yet `canManageRoles`
  // stays off under a role named `intern`. The two flags must not be taken for one another.
  expect(accessWith(owner)).toMatchObject({ roleTier: 'owner', isIntern: false, canManageRoles: false })
  expect(accessWith({ ...owner, role: {} })).toMatchObject({ isOwner: true, canManageRoles: true })
  // A role name is enough for `isOwner` on the screens but not for managing roles. `standingOf`
  // ignores names altogether.
  expect(accessWith({ role: { name: 'Product owner' } })).toMatchObject({ isOwner: true, canManageRoles: false })
})

test('whoever has only e-mail or the platform is told nothing else', () => {
  const emailOnly = accessWith({ membership: { access_mode: 'EMAIL_ONLY' }, role: { permissions: ['*'] } })
  // Collects the keys whose value is exactly `true`, leaving out functions, texts and records. A
  // new flag that is wrongly on for these people thus fails the test without being listed here.
  const trueFlags = (access: WorkspaceAccess) =>
    Object.entries(access).flatMap(([key, is]) => (is === true ? [key] : []))
  expect(trueFlags(emailOnly)).toEqual(['isMember'])
  expect(emailOnly).toMatchObject({ roleName: 'Email only', roleTier: 'member' })
  const admin = accessWith({ user: { role: 'SUPER_ADMIN' } })
  expect(trueFlags(admin)).toEqual(['isPlatformAdmin'])
  expect(admin).toMatchObject({ roleTier: 'platform', workspace: null, membership: null, permissions: {} })
})

test('an address makes an administrator of the platform only when it is verified', () => {
  // The address is on the list in `settings`, so the three calls differ only in verification and
  // role. A role of `staff` rules it out even when verified, whereas `SUPER_ADMIN` above needs no
  // verified address.
  const isAdmin = (user: object) => accessWith({ user: { email: 'root@example.com', ...user } }).isPlatformAdmin
  expect(isAdmin({})).toBe(false)
  expect(isAdmin({ email_verified: true })).toBe(true)
  expect(isAdmin({ email_verified: true, role: 'staff' })).toBe(false)
})

test('staff of the product keep the apps of a workspace only in some roles', () => {
  const staff = { platform_owner: true, operator_role: 'support' }
  // A `support` operator keeps the apps in an ordinary workspace but not in the one named by
  // `staffWorkspaceId`; there the role has to be in `operatorRolesWithApps`, as `sales` is.
  expect(hasWorkspaceAppAccess(staff, settings, 'w')).toBe(true)
  expect(hasWorkspaceAppAccess(staff, settings, 'staff')).toBe(false)
  expect(hasWorkspaceAppAccess({ ...staff, operator_role: 'sales' }, settings, 'staff')).toBe(true)
  expect(hasWorkspaceAppAccess(null, settings)).toBe(false)
})

/**
 * Pairs each flag of the screens with the permission that the server asks for. A new management
 * flag belongs here, or nothing compares the two sides for it.
 */
const flags = {
  canInviteMembers: 'members.invite',
  canManageSpaces: 'spaces.manage',
  canManageLists: 'lists.manage',
  canEditTasks: 'tasks.edit',
  canDeleteWorkspaceItems: 'tasks.delete',
  canDeleteSpaces: 'spaces.delete',
  canDeleteLists: 'lists.delete',
  canDeleteCustomFields: 'fields.delete',
  canManageSharing: 'sharing.manage',
  canManageTeams: 'teams.manage',
  canManageCustomFields: 'fields.manage',
  canManageStatuses: 'statuses.manage',
  canManageTags: 'tags.manage',
} as const

// Expected flags are joined in the order of `flags`, so a row must list them in that order.
// Managing people brings all 13; where deleting is restricted, the four `canDelete` flags fall
// away and nine remain. The administrator's star lifts that restriction, and the owner's role is
// not consulted at all.
test.for<[string, Changes, string]>([
  ['a plain member', {}, 'canEditTasks'],
  ['one whose role leaves out editing', { role: { task_edit_configured: true } }, ''],
  [
    'one with an old permission for it',
    { role: { task_edit_configured: true, permissions: ['can_edit_tasks'] } },
    'canEditTasks',
  ],
  ['one from whom editing was taken', { membership: { permissions: { 'tasks.edit': false } } }, ''],
  [
    'one who manages spaces',
    { role: { permissions: ['create_spaces'] } },
    'canManageSpaces canManageLists canEditTasks',
  ],
  ['one who manages people', { role: { permissions: ['members.manage'] } }, Object.keys(flags).join(' ')],
  [
    'one who manages people where deleting is restricted',
    { role: { permissions: ['members.manage'] }, workspace: { restrict_member_deletion: true } },
    Object.keys(flags)
      .filter(flag => !flag.startsWith('canDelete'))
      .join(' '),
  ],
  [
    'an administrator there',
    { role: { name: 'Admin', preset: 'admin', permissions: ['*'] }, workspace: { restrict_member_deletion: true } },
    Object.keys(flags).join(' '),
  ],
  [
    'the owner, whose role allows next to nothing',
    {
      workspace: { owner_email: 'ada@example.com' },
      role: { permissions: { invite_guests: true, 'tasks.edit': false } },
    },
    Object.keys(flags).join(' '),
  ],
])('the screens offer what the server allows: %s', ([, changes, expected]) => {
  const access = accessWith(changes)
  const offered = Object.keys(flags).filter(flag => access[flag as keyof typeof flags])
  expect(offered.join(' ')).toBe(expected)

  // The records are taken from the result, so the server's side is asked about the same membership
  // and role that the screens were given.
  const { membership, roleRecord } = access as {
    membership: { user_email: string; status: string }
    roleRecord: { id: string }
  }
  const standing = standingOf({ workspace: access.workspace as typeof workspace, membership, role: roleRecord })
  const allowed = Object.entries(flags).filter(([, key]) => hasPermission(standing!.permissions, key))
  // Ties both sides together: `offered` was checked against the row above, and the server must now
  // allow exactly the same flags.
  expect(allowed.map(([flag]) => flag)).toEqual(offered)
  // Dialogs ask for single permissions.
  expect(hasPermission(access.permissions, '*')).toBe(hasPermission(standing!.permissions, '*'))
})

test('pages belong to the app that names them, and else to the task manager', () => {
  const pages = ['Forms', 'Rooms', 'Roles', 'RiridaStaff', 'Automations', 'chat', '']
  // Page names count by exact spelling: `chat` in small letters is no page and lands in `home`,
  // like the empty name.
  expect(pages.map(appIdForPage)).toEqual(['office', 'meet', 'members', 'platformAdmin', 'home', 'home', 'home'])
  // An unknown app id yields the entry for `chat`, so callers get something to show instead of
  // nothing.
  expect(localizedApp('nothing', 'tr')).toMatchObject({ id: 'chat', label: 'Mesajlaşma' })
})
