/*
 * Collects the holder of one post and saves the appointment. The form opens with whatever the
 * organization record already says about the head, asks for a team when the role belongs to teams,
 * and lets a colleague be picked by email. Saving then takes one of two ways: the head post
 * changes the organization itself, and other posts go through appoint, which again treats team
 * leads apart. The dialog must be mounted anew for each role, because its starting values are read
 * once.
 */
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/businessRoles/copy.ts'
import { appoint, appointHead } from '#client/office/businessRoles/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  type BusinessRole,
  businessRoleName,
  SYSTEMS_PROCEDURES_HEAD,
} from '#common/office/businessRoles/businessRoles.ts'

interface AppointmentDialogProps {
  role: BusinessRole
  organization?: RecordOf<'Organization'>
  onClose: () => void
}

/** Asks who is to hold a post. */
export function AppointmentDialog({ role, organization, onClose }: AppointmentDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { workspace } = useWorkspaceAccess()
  const { colleagues: members, teams: allTeams } = useMemberDirectory()
  // Only own teams can be chosen here, so a directory holding nothing but a partner's teams shows
  // the notice instead of the list.
  const teams = allTeams.filter(({ interaction_id }) => !interaction_id) // the others are a partner's
  const [scope_id, setTeam] = useState('')
  const isHead = role.role_key === SYSTEMS_PROCEDURES_HEAD
  // State keeps the first value, so an organization that reloads while the dialog is open does not
  // move the revision sent on saving. Without an organization it is 0.
  const [revision] = useState(organization?.revision ?? 0) // what the owner has looked at
  // Only the head post starts with its present holder; other posts start with nobody picked.
  const [user_email, setEmail] = useState((isHead && organization?.head_email) || '')
  const isOfTeam = role.scope_type === 'TEAM'
  // A TEAM role with a member picked but no team is not ready; a WORKSPACE role with the same
  // member is.
  const isReady = !!user_email && (!isOfTeam || !!scope_id)

  async function saveBusinessRoleAssignment() {
    const { role_key } = role
    // The head path needs an open workspace with an id, which the assertions take for granted.
    await (isHead ? appointHead(workspace!.id!, revision, user_email) : appoint({ role_key, scope_id, user_email }))
    toast({ title: t('Business role assigned') })
  }

  return (
    <FormDialog
      title={<bdi>{businessRoleName(role, language)}</bdi>}
      saveLabel={t('Assign')}
      canSave={isReady}
      save={saveBusinessRoleAssignment}
      onClose={onClose}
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
    </FormDialog>
  )
}
