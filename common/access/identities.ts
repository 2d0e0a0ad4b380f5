import { normalizeEmail } from '#common/access/principals.ts'

/** What a deployment decides about who may do what. None of it is built in. */
export interface AccessSettings {
  /** Their accounts run the platform, once the address is verified. */
  platformAdminEmails: readonly string[]
  /** The workspace of the product's own staff. */
  staffWorkspaceId: string
  /** These accounts see what is still being tried out: CRM, e-mail and the assistant. "*" opens the first two to everybody. */
  previewEmails: readonly string[]
  /** With one of these roles, platform administrators and staff keep the apps of a workspace. */
  operatorRolesWithApps: readonly string[]
}

/** The signed-in person, as far as access goes by it. */
export interface AccessUser {
  id?: string | null
  email?: string | null
  email_verified?: boolean | null
  role?: string | null
  status?: string | null
  platform_owner?: boolean | null
  active_workspace_id?: string | null
  operator_role?: string | null
  /** They have a vault, which is theirs alone. */
  has_vault?: boolean | null
}

const upper = (text: string | null | undefined) => (text ?? '').trim().toUpperCase()

export const userRole = (user: AccessUser | null | undefined) => upper(user?.role)
export const isActiveUser = (user: AccessUser) => ['', 'ACTIVE'].includes(upper(user.status))

const isListed = (email: unknown, emails: readonly string[]) =>
  emails.map(normalizeEmail).filter(Boolean).includes(normalizeEmail(email))

export const isPlatformAdminEmail = (email: string | null | undefined, settings: AccessSettings) =>
  isListed(email, settings.platformAdminEmails)

export function isPlatformAdminUser(user: AccessUser | null | undefined, settings: AccessSettings) {
  if (!user || userRole(user) === 'STAFF') return false
  // Anybody can sign up with the address of an administrator; only that person can verify it.
  const isAddressProven = user.email_verified === true
  return userRole(user) === 'SUPER_ADMIN' || (isAddressProven && isPlatformAdminEmail(user.email, settings))
}

/** `activeWorkspace` is the one that is open in this tab. */
export function isRiridaStaffUser(
  user: AccessUser | null | undefined,
  settings: AccessSettings,
  activeWorkspace?: string | null,
) {
  const workspace = activeWorkspace || user?.active_workspace_id
  const isInStaffWorkspace = !!workspace && workspace === settings.staffWorkspaceId
  return userRole(user) === 'STAFF' || (user?.platform_owner === true && isInStaffWorkspace)
}

export function hasWorkspaceAppAccess(
  user: AccessUser | null | undefined,
  settings: AccessSettings,
  activeWorkspace?: string | null,
) {
  if (!user) return false
  const isOperator = isPlatformAdminUser(user, settings) || isRiridaStaffUser(user, settings, activeWorkspace)
  return !isOperator || settings.operatorRolesWithApps.includes((user.operator_role ?? '').trim())
}

type AnyUser = { email?: string | null; user_email?: string | null; userEmail?: string | null } | string | null

type PreviewSettings = Pick<AccessSettings, 'previewEmails'>

export function isPreviewUser(user: AnyUser | undefined, settings: PreviewSettings) {
  const email = typeof user === 'string' ? user : (user?.email ?? user?.user_email ?? user?.userEmail)
  return isListed(email, settings.previewEmails)
}

/** Whether an app is shown at all. `isGated` is off where everybody may try what is new. */
export const isPreviewAppVisible = (
  app: string,
  user: AnyUser | undefined,
  settings: PreviewSettings,
  isGated = true,
) =>
  !isGated ||
  !['crm', 'email'].includes(app.trim().toLowerCase()) ||
  settings.previewEmails.includes('*') ||
  isPreviewUser(user, settings)
