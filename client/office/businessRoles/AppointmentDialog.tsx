import { type SubmitEvent, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/businessRoles/copy.ts'
import { createBusinessRole } from '#client/office/businessRoles/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { type BusinessRole, businessRoleName } from '#common/office/businessRoles/businessRoles.ts'

interface AppointmentDialogProps {
  role: BusinessRole
  onClose: () => void
}

/** Asks who is to hold a post. */
export function AppointmentDialog({ role, onClose }: AppointmentDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { members, teams } = useMemberDirectory()
  const [scope_id, setTeam] = useState('')
  const [user_email, setEmail] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const isOfTeam = role.scope_type === 'TEAM'
  const isReady = !!user_email && (!isOfTeam || !!scope_id)

  async function saveBusinessRoleAssignment(event: SubmitEvent) {
    event.preventDefault()
    if (!isReady || isSaving) return
    setIsSaving(true)
    const { role_key } = role
    const source = 'workspace_settings_business_roles'
    const isSaved = await attempt(() => createBusinessRole({ role_key, scope_id, user_email, source }), {
      done: t('Business role assigned'),
      failed: t('Business role not assigned'),
    })
    setIsSaving(false)
    if (isSaved) onClose()
  }

  return (
    <Dialog open onOpenChange={isOpen => isOpen || isSaving || onClose()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>
            <bdi>{businessRoleName(role, language)}</bdi>
          </DialogTitle>
        </DialogHeader>
        <form
          noValidate
          onSubmit={event => void saveBusinessRoleAssignment(event)}
          className="mt-lg flex flex-col gap-lg"
        >
          {isOfTeam && !teams.length && <Notice>{t('There are no teams yet.')}</Notice>}
          {isOfTeam && teams.length > 0 && (
            <FormField label={t('Team')}>
              <Select value={scope_id} onValueChange={setTeam}>
                <SelectTrigger>
                  <SelectValue placeholder={t('Select a team')} />
                </SelectTrigger>
                <SelectContent>
                  {teams.map(({ id, name }) => (
                    <SelectItem key={id} value={id}>
                      {name}
                    </SelectItem>
                  ))}
                </SelectContent>
              </Select>
            </FormField>
          )}
          <div>
            <span className="rd-label">{t('Member')}</span>
            <OrganizationMemberPicker members={members} value={user_email} onChange={setEmail} label={t('Member')} />
          </div>
          <DialogFooter>
            <Button type="button" variant="ghost" disabled={isSaving} onClick={onClose}>
              {t('Cancel')}
            </Button>
            <Button busy={isSaving} disabled={!isReady}>
              {t('Assign')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
