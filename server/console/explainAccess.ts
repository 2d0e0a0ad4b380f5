import { WORKSPACE_MODULES } from '#common/access/apps.ts'
import { EMAIL_ONLY } from '#common/access/standing.ts'
import { computeWorkspaceAccess } from '#common/access/workspaceAccess.ts'
import type { AppAccessState, MemberAccess } from '#common/console/functions.ts'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import { readMaintenance } from '#server/core/door/maintenance.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { readWorkspaceSummary } from '#server/core/reach/customers.ts'
import type { Settings } from '#server/core/settings.ts'

/** Why each app is open to a member or not, by the rules that their own screens follow. */
export async function explainAccess(id: string, member: string, settings: Settings, c: Reading): Promise<MemberAccess> {
  const inside = c.systemIn(id)
  const membership = await inside.get('WorkspaceMembership', member)
  const [summary, workspace, roles, workspaceApps, user, maintenance] = await Promise.all([
    readWorkspaceSummary(c.queries, id),
    inside.get('Workspace', id),
    inside.list('Role', { query: { id: membership.role_id } }),
    inside.list('WorkspaceApp'),
    readOwnAccount(c.queries, membership.user_id, settings),
    readMaintenance(settings, c.queries),
  ])
  if (!summary) throw notFound()
  const roleRecord = roles[0] ?? null
  const access = computeWorkspaceAccess(
    { workspace, user, membership, roleRecord, workspaceApps, activeWorkspace: id },
    user.access_settings,
  )

  function stateOf(app: string): AppAccessState {
    if (maintenance.enabled) return 'maintenance'
    if (summary!.status !== 'active') return 'workspace_inactive'
    if (user.status !== 'ACTIVE') return 'account_inactive'
    if (membership.status !== 'active') return 'membership_inactive'
    if (access.canAccessApp(app)) return 'available'
    if (!access.isAppVisible(app)) return 'pilot_unavailable'
    if (access.isSwitchedOff(app)) return 'platform_disabled'
    return membership.access_mode === EMAIL_ONLY.accessMode ? 'membership_limited' : 'role_restricted'
  }
  return {
    role: roleRecord?.name ?? '',
    apps: WORKSPACE_MODULES.map(({ id: app }) => ({ app, state: stateOf(app) })),
  }
}
