import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/roles/copy.ts'
import { deleteRole } from '#client/roles/data.ts'
import { RoleDialog } from '#client/roles/RoleDialog.tsx'
import { useMayRestrict } from '#client/roles/useMayRestrict.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { allowsEverything, isBuiltInRole, successorOf } from '#common/roles/roleLevels.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'
import { countPermissions } from '#common/roles/workspacePermissions.ts'

type Role = RecordOf<'Role'>

/** The roles of the workspace, and how to change them. */
export function RoleList() {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const mayRestrict = useMayRestrict()
  const { members } = useMemberDirectory()
  const { records, isLoading, error, reload } = useRecords(
    'Role',
    { sort: 'created_date', limit: 500 },
    { isWhole: true },
  )
  const [edited, setEdited] = useState<Role | 'new' | null>(null)
  const { permissions } = useWorkspaceAccess()
  const nameOf = ({ name }: Role) => localizedRoleName(name, language)
  /** Roles of one's own are one thing, and those that everybody has another. */
  const canEdit = (role: Role) => !isBuiltInRole(role) || hasPermission(permissions, 'roles.manage')

  async function remove(role: Role) {
    const next = successorOf(role, records)
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete role'),
      emphasis: t('Are you sure you want to remove “{0}”?', nameOf(role)),
      description: next && t('People who have it get the role {0}.', nameOf(next)),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    if (!isSure || (next && !(await mayRestrict([{ role, to: next }])))) return
    await attempt(() => deleteRole({ role_id: role.id }), { done: t('Role deleted'), failed: t('Role not deleted') })
  }

  return (
    <>
      <AppPageHeader
        icon={RiridaRoles}
        title={t('Roles & Permissions')}
        description={t('Manage access control for your workspace')}
        actions={
          <Button onClick={() => setEdited('new')}>
            <RiridaPlus size={16} />
            {t('Create Role')}
          </Button>
        }
      />
      {!!error && !records.length && (
        <Notice
          tone="danger"
          action={
            <Button variant="outline" onClick={reload}>
              {t('Retry')}
            </Button>
          }
        >
          <strong>{t('Roles could not be loaded')}</strong> {localizeUiError(error)}
        </Notice>
      )}
      {isLoading && !records.length ? (
        <ContentSkeleton variant="rows" />
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Role')}</TableHead>
              <TableHead>{t('Members')}</TableHead>
              <TableHead>{t('Permissions')}</TableHead>
              <TableHead />
            </TableRow>
          </TableHeader>
          <TableBody>
            {records.map(role => (
              <TableRow key={role.id}>
                <TableCell className="md:w-full md:max-w-0">
                  <span className="flex min-w-0 items-center gap-sm">
                    <i
                      aria-hidden
                      className="size-[10px] flex-none rounded-full"
                      style={{ background: role.color ?? 'var(--color-text-soft)' }}
                    />
                    <button
                      type="button"
                      title={nameOf(role)}
                      className="truncate text-start font-medium"
                      disabled={!canEdit(role)}
                      onClick={() => setEdited(role)}
                    >
                      <bdi className="block truncate">{nameOf(role)}</bdi>
                    </button>
                    {role.is_default && <Badge variant="outline">{t('Default')}</Badge>}
                  </span>
                </TableCell>
                <TableCell>
                  {members.filter(({ role_id }) => role_id === role.id).length.toLocaleString(language)}
                </TableCell>
                <TableCell>
                  {allowsEverything(role) ? t('All') : countPermissions(role).toLocaleString(language)}
                </TableCell>
                <TableCell>
                  <span className="flex justify-end">
                    {canEdit(role) && (
                      <RiridaIconButton label={t('Edit {0}', nameOf(role))} onClick={() => setEdited(role)}>
                        <RiridaPencil size={16} />
                      </RiridaIconButton>
                    )}
                    {!isBuiltInRole(role) && !role.is_default && (
                      <RiridaIconButton label={t('Delete {0}', nameOf(role))} onClick={() => void remove(role)}>
                        <RiridaTrash size={16} />
                      </RiridaIconButton>
                    )}
                  </span>
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      {edited && <RoleDialog role={edited === 'new' ? null : edited} roles={records} onClose={() => setEdited(null)} />}
    </>
  )
}
