import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { usePeople } from '#client/people/shared/usePeople.ts'
import { WorkspaceAccessConsole } from '#client/people/shared/WorkspaceAccessConsole.tsx'
import { saveRolePermissions } from '#client/roles/data.ts'
import { useText } from '#client/roles/security/copy.ts'
import { NewRole } from '#client/roles/security/NewRole.tsx'
import { type LevelRole, PermissionMatrixSection } from '#client/roles/security/PermissionMatrixSection.tsx'
import { useMayRestrict } from '#client/roles/useMayRestrict.ts'
import { ItemPermissionList } from '#client/sharing/shared/ItemPermissionList.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { normalizePermissions } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { setSwitch } from '#common/roles/permissionSwitch.ts'
import { builtInRoleId, ROLE_LEVELS } from '#common/roles/roleLevels.ts'
import { INVITE_PERMISSIONS, type MatrixPermission, offeredActions } from '#common/roles/workspacePermissions.ts'

/** A switch that somebody has used, and not saved yet. */
interface Edit {
  role_id: string
  permission: MatrixPermission
  to: boolean | 'own'
}

/** What each role level may do in the workspace. */
export default function SecuritySettings() {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('Role', { limit: 5000 }, { isWhole: true })
  // They stand above everything else, which would move when they come.
  const people = usePeople()
  const [edits, setEdits] = useState<readonly Edit[]>([])
  const [isSaving, setIsSaving] = useState(false)
  const [failure, setFailure] = useState<unknown>()
  const mayRestrict = useMayRestrict()

  const levels: LevelRole[] = ROLE_LEVELS.flatMap(({ key, label, preset }) => {
    const role = records.find(({ id }) => id === builtInRoleId(workspace?.id ?? '', preset))
    if (!role) return []
    // What others change of a role meanwhile stays.
    const permissions = edits
      .filter(({ role_id }) => role_id === role.id)
      .reduce<RecordOf<'Role'>['permissions']>(
        (held, { permission, to }) => setSwitch(held, permission, to),
        role.permissions,
      )
    return [{ key, label, role: { ...role, permissions } }]
  })
  const change = ({ role }: LevelRole, permission: MatrixPermission, to: boolean | 'own') =>
    setEdits(earlier => [...earlier, { role_id: role.id, permission, to }])

  function forget() {
    setEdits([])
    setFailure(undefined)
  }

  async function saveSecurityPolicy() {
    setIsSaving(true)
    try {
      const changed = levels.filter(({ role }) => edits.some(({ role_id }) => role_id === role.id))
      const before = records.flatMap(role => {
        const to = changed.find(each => each.role.id === role.id)?.role
        return to ? { role, to } : []
      })
      if (!(await mayRestrict(before))) return
      await saveRolePermissions({
        roles: changed.map(({ role: { id, permissions, record_revision } }) => ({
          role_id: id,
          permissions: normalizePermissions(permissions),
          base: record_revision,
        })),
      })
      // What was switched while the server was asked stays to be saved.
      setEdits(now => now.slice(edits.length))
      setFailure(undefined)
      toast({ title: t('Security policy saved') })
    } catch (error) {
      setFailure(error)
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <SectionState
      label={t('Security & Permissions')}
      isLoading={(isLoading && !records.length) || people.isLoading}
      error={!records.length && error}
      onRetry={reload}
    >
      <WorkspaceAccessConsole />
      <NewRole roles={records} />
      <PermissionMatrixSection
        title={t('Invitations')}
        actions={INVITE_PERMISSIONS}
        levels={levels}
        onChange={change}
      />
      {offeredActions.map(({ title, actions }) => (
        <PermissionMatrixSection key={title} title={t(title)} actions={actions} levels={levels} onChange={change} />
      ))}
      <ItemPermissionList />
      {edits.length > 0 && (
        <SettingsSaveBar
          label={t('Save permissions')}
          save={saveSecurityPolicy}
          undo={forget}
          isSaving={isSaving}
          failure={failure ? { title: t('Security policy was not saved'), text: localizeUiError(failure) } : undefined}
        />
      )}
    </SectionState>
  )
}
