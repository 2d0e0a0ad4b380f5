import { useState } from 'react'
import { SettingsSaveBar } from '#client/account/shared/SettingsSaveBar.tsx'
import { SectionState } from '#client/admin/shared/SectionState.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { usePeople } from '#client/people/shared/usePeople.ts'
import { WorkspaceAccessConsole } from '#client/people/shared/WorkspaceAccessConsole.tsx'
import { saveRolePermissions } from '#client/roles/data.ts'
import { useText } from '#client/roles/security/copy.ts'
import { NewRole } from '#client/roles/security/NewRole.tsx'
import { type LevelRole, PermissionMatrixSection } from '#client/roles/security/PermissionMatrixSection.tsx'
import { ItemPermissionList } from '#client/sharing/shared/ItemPermissionList.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import type { Permissions } from '#common/access/permissions.ts'
import { builtInRoleId, ROLE_LEVELS } from '#common/roles/roleLevels.ts'
import { INVITE_PERMISSIONS, offeredActions } from '#common/roles/workspacePermissions.ts'

/** What somebody has changed of a role, and the revision that they looked at. */
type Drafts = Record<string, { permissions: Permissions; base: string }>

/** What each role level may do in the workspace. */
export default function SecuritySettings() {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('Role', { limit: 5000 }, { isWhole: true })
  // They stand above everything else, which would move when they come.
  const people = usePeople()
  const [drafts, setDrafts] = useState<Drafts>({})
  const [isSaving, setIsSaving] = useState(false)
  const [failure, setFailure] = useState<unknown>()

  const levels: LevelRole[] = ROLE_LEVELS.flatMap(({ key, label, preset }) => {
    const role = records.find(({ id }) => id === builtInRoleId(workspace?.id ?? '', preset))
    return role ? [{ key, label, role: { ...role, ...drafts[role.id] } }] : []
  })

  function change({ role }: LevelRole, permissions: Permissions) {
    const base = drafts[role.id]?.base ?? role.record_revision
    setDrafts({ ...drafts, [role.id]: { permissions, base } })
  }

  function forget() {
    setDrafts({})
    setFailure(undefined)
  }

  async function saveSecurityPolicy() {
    setIsSaving(true)
    try {
      await saveRolePermissions({
        roles: Object.entries(drafts).map(([role_id, draft]) => ({ role_id, ...draft })),
      })
      forget()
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
      {Object.keys(drafts).length > 0 && (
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
