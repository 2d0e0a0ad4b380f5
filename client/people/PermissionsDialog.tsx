/*
 * Edits the permissions a member holds beside their role. The switches change a local copy, and
 * saving sends the whole list of granted keys, not just the changes.
 */
import { useState } from 'react'
import { useText } from '#client/people/copy.ts'
import { updateMembershipPermissions } from '#client/people/data.ts'
import { personalPermissions } from '#client/people/personalPermissions.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { PermissionSwitches } from '#client/ui/people/PermissionSwitches.tsx'
import { hasPermission, listGrantedPermissions, normalizePermissions } from '#common/access/permissions.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'
import { readSwitch } from '#common/roles/permissionSwitch.ts'

interface PermissionsDialogProps {
  workspaceId: string
  row: PeopleRow
  onClose: () => void
}

/** Lets a single member do more than their role does. */
export function PermissionsDialog({ workspaceId, row, onClose }: PermissionsDialogProps) {
  const t = useText()
  // Read once on mounting, so a reload of the row does not undo switches already moved.
  const [granted, setGranted] = useState(() => normalizePermissions(row.permissions))
  // Stands in for a missing role, which then grants nothing.
  const role = row.role ?? { permissions: [] }

  async function save() {
    const permissions = listGrantedPermissions(granted)
    // A rejection leaves `save` before the toast, so success is announced only once the update
    // went through.
    await updateMembershipPermissions({ workspace_id: workspaceId, membership_id: row.id, permissions })
    toast({ title: t('Permissions saved') })
  }

  return (
    <FormDialog
      title={t('Further permissions')}
      description={t('What {0} may do beside what the role allows. Those of the role stay on.', row.name)}
      saveLabel={t('Save')}
      save={save}
      onClose={onClose}
    >
      <PermissionSwitches
        groups={personalPermissions}
        switchOf={({ key }) => {
          // The role goes first: what it grants is on and locked, and a fixed key it lacks stays
          // off even if granted directly. A direct `*` locks all switches.
          const { isOn, isFixed } = readSwitch(role, { key })
          return {
            checked: isOn || (!isFixed && hasPermission(granted, key)),
            disabled: isOn || isFixed || granted['*'],
            onCheckedChange: to => setGranted({ ...granted, [key]: to }),
          }
        }}
      />
    </FormDialog>
  )
}
