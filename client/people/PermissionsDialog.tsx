import { useState } from 'react'
import { useText } from '#client/people/copy.ts'
import { updateMembershipPermissions } from '#client/people/data.ts'
import { personalPermissions } from '#client/people/personalPermissions.ts'
import { PermissionSwitches } from '#client/roles/shared/PermissionSwitches.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { hasPermission, listGrantedPermissions, normalizePermissions } from '#common/access/permissions.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'
import { roleStanding } from '#common/roles/roleLevels.ts'

interface PermissionsDialogProps {
  workspaceId: string
  row: PeopleRow
  onClose: () => void
}

/** Lets a single member do more than their role does. */
export function PermissionsDialog({ workspaceId, row, onClose }: PermissionsDialogProps) {
  const t = useText()
  const [granted, setGranted] = useState(() => normalizePermissions(row.permissions))
  const [isSaving, setIsSaving] = useState(false)
  const ofRole = row.role ? roleStanding(row.role).permissions : {}

  async function save() {
    setIsSaving(true)
    const permissions = listGrantedPermissions(granted)
    const isSaved = await attempt(
      () => updateMembershipPermissions({ workspace_id: workspaceId, membership_id: row.id, permissions }),
      { done: t('Permissions saved'), failed: t('Permissions not saved') },
    )
    setIsSaving(false)
    if (isSaved) onClose()
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Further permissions')}</DialogTitle>
          <DialogDescription>
            {t('What {0} may do beside what the role allows. Those of the role stay on.', row.name)}
          </DialogDescription>
        </DialogHeader>
        <PermissionSwitches
          groups={personalPermissions}
          switchOf={({ key }) => ({
            checked: hasPermission(ofRole, key) || hasPermission(granted, key),
            disabled: hasPermission(ofRole, key) || granted['*'],
            onCheckedChange: isOn => setGranted({ ...granted, [key]: isOn }),
          })}
        />
        <DialogFooter>
          <Button type="button" variant="ghost" onClick={onClose}>
            {t('Cancel')}
          </Button>
          <Button type="button" busy={isSaving} onClick={() => void save()}>
            {t('Save')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
