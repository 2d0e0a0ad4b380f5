import { type ReactNode, useMemo } from 'react'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { type AccessSettings, type AccessUser, isPlatformAdminUser } from '#common/access/identities.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { type AccessWorkspace, computeWorkspaceAccess } from '#common/access/workspaceAccess.ts'

interface Person extends AccessUser {
  simple_view_available?: boolean | null
  access_settings?: AccessSettings
}

interface Props {
  /** The open workspace. Elsewhere its id is enough. */
  workspace: AccessWorkspace | null | undefined
  user: Person | null | undefined
  workspaceLoading?: boolean
  workspaceError?: boolean
  onRetryWorkspace?: () => void
  children: ReactNode
}

const nothingSpecial: AccessSettings = {
  platformAdminEmails: [],
  staffWorkspaceId: '',
  previewEmails: [],
  operatorRolesWithApps: [],
}

/** Tells everything below what the person may do in a workspace, and follows every change of it. */
export function WorkspaceAccessProvider({
  workspace,
  user,
  workspaceLoading = false,
  workspaceError = false,
  onRetryWorkspace,
  children,
}: Props) {
  const settings = user?.access_settings ?? nothingSpecial
  const workspaceId = workspace?.id?.trim()
  const user_email = normalizeEmail(user?.email)
  const isInside = !!workspaceId && !!user_email && !isPlatformAdminUser(user, settings)
  const within = { workspaceId }
  const memberships = useRecords('WorkspaceMembership', isInside ? { query: { user_email }, limit: 1 } : null, within)
  const roles = useRecords('Role', isInside ? { limit: 500 } : null, within)
  const apps = useRecords('WorkspaceApp', isInside ? { limit: 100 } : null, within)

  const membership = memberships.records[0] ?? null
  const roleRecord = roles.records.find(({ id }) => id === membership?.role_id) ?? null
  const isRoleMissing = !!membership?.role_id && !roleRecord
  const error = workspaceError || (!membership && !!memberships.error) || (isRoleMissing && !!roles.error)
  const isReading = memberships.isLoading || apps.isLoading || (isRoleMissing && roles.isLoading)
  const loading = workspaceLoading || (!error && isReading)

  const access = useMemo(
    () =>
      computeWorkspaceAccess(
        {
          workspace,
          user,
          membership,
          roleRecord,
          workspaceApps: apps.records,
          activeWorkspace: getActiveWorkspaceId(),
        },
        settings,
      ),
    [workspace, user, membership, roleRecord, apps.records, settings],
  )
  const { reload: reloadMemberships } = memberships
  const { reload: reloadRoles } = roles
  const { reload: reloadApps } = apps
  const current = useMemo<CurrentAccess>(
    () => ({
      ...access,
      simpleViewAvailable: user?.simple_view_available === true,
      accountId: user?.id ?? undefined,
      loading,
      error,
      reload() {
        if (workspaceError) onRetryWorkspace?.()
        reloadMemberships()
        reloadRoles()
        reloadApps()
      },
    }),
    [access, user, loading, error, workspaceError, onRetryWorkspace, reloadMemberships, reloadRoles, reloadApps],
  )
  return <WorkspaceAccessContext value={current}>{children}</WorkspaceAccessContext>
}
