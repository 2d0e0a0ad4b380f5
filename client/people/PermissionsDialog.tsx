import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { updateMembershipPermissions } from '#client/people/data.ts'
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
import { Switch } from '#client/ui/kit/Switch.tsx'
import { hasPermission, listGrantedPermissions, normalizePermissions } from '#common/access/permissions.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'
import { roleStanding } from '#common/roles/roleLevels.ts'
import { offeredPermissions } from '#common/roles/workspacePermissions.ts'

interface PermissionsDialogProps {
  workspaceId: string
  row: PeopleRow
  onClose: () => void
}

/** Lets a single member do more than their role does. */
export function PermissionsDialog({ workspaceId, row, onClose }: PermissionsDialogProps) {
  const t = useText()
  const { language } = useLanguage()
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
        {offeredPermissions.map(group => {
          // This one takes more than it gives, and belongs to roles.
          const items = group.items.filter(({ key }) => key !== 'intern.restricted')
          if (!items.length) return
          return (
            <fieldset key={group.label} className="mt-md">
              <legend className="rd-label">
                {pickLanguageText(language, group.label, group.labelFa, group.labelTr)}
              </legend>
              {items.map(({ key, label, labelFa, labelTr }) => (
                <label key={key} className="flex min-h-row items-center justify-between gap-md">
                  {pickLanguageText(language, label, labelFa, labelTr)}
                  <Switch
                    checked={hasPermission(ofRole, key) || hasPermission(granted, key)}
                    disabled={hasPermission(ofRole, key) || granted['*']}
                    onCheckedChange={isOn => setGranted({ ...granted, [key]: isOn })}
                  />
                </label>
              ))}
            </fieldset>
          )
        })}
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
