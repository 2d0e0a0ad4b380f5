/*
 * Shows one post with its holders and offers the actions that the viewer may take on it. The role,
 * its appointments and the busy flag come in from the parent, and every change goes back out
 * through a callback, so the card keeps no state of its own. What is offered depends on the
 * viewer's rights, on whether the post is the head of Systems and Procedures, and on whether the
 * role is protected. Names of people and teams are looked up in the member directory while
 * rendering.
 */
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/businessRoles/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppPanel } from '#client/ui/kit/AppPanel.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import {
  type Appointment,
  type BusinessRole,
  businessRoleDescription,
  businessRoleName,
  isAppointedByOwner,
  SYSTEMS_PROCEDURES_HEAD,
} from '#common/office/businessRoles/businessRoles.ts'

interface BusinessRoleCardProps {
  role: BusinessRole
  /**
   * Must hold the appointments of this role alone: their number is shown as the count, and any
   * entry at all disables deletion.
   */
  appointments: readonly Appointment[]
  /**
   * Disables deleting, removing and assigning while a change runs; the edit button does not look
   * at it.
   */
  isBusy: boolean
  onEdit: () => void
  /**
   * Reachable only for a role manager, on a role that is neither the head nor protected, and only
   * once nobody holds it.
   */
  onDelete: () => void
  /**
   * Serves the head post too, where the same button reads as replacing once somebody holds it.
   */
  onAssign: () => void
  /**
   * Takes the whole appointment, since ending one needs its role key, scope and email together.
   */
  onDismiss: (appointment: Appointment) => void
}

/** A post of the company, who holds it, and what can be done about it. */
export function BusinessRoleCard(props: BusinessRoleCardProps) {
  const { role, appointments, isBusy, onEdit, onDelete, onAssign, onDismiss } = props
  const t = useText()
  const { language } = useLanguage()
  const { canManageRoles, canOpenOwnerSettings: isOwner } = useWorkspaceAccess()
  // Unlike the appointment dialog, this takes the teams unfiltered, so the name of any team in the
  // directory can be shown.
  const { teams } = useMemberDirectory()
  const personOf = usePersonOf()
  const name = businessRoleName(role, language)
  const description = businessRoleDescription(role, language)
  // The head is changed by replacement, so this hides the edit, delete and remove buttons and adds
  // a link to the organization settings instead.
  const isHead = role.role_key === SYSTEMS_PROCEDURES_HEAD
  // Managing roles is not enough for a post that the owner appoints. A manager who is not the
  // owner gets false for such a post: the assign button is disabled, the remove buttons are gone
  // and a note gives the reason. For other posts the same manager gets true.
  const mayAssign = canManageRoles && (isOwner || !isAppointedByOwner(role.role_key))
  // Maps the codes found in required_by to words. The lookup falls back to the code itself, so a
  // role required by a module that is not listed here still shows something.
  const modules: Record<string, string> = {
    ORGANIZATION: t('Organization'),
    ATTENDANCE: t('Attendance'),
    TEAMS: t('Teams'),
  }

  return (
    <AppPanel as="article" aria-label={name} className="flex flex-col gap-md">
      <header className="flex items-start gap-sm">
        <i aria-hidden className="mt-[6px] size-[10px] flex-none rounded-full" style={{ background: role.color }} />
        <div className="min-w-0 flex-1">
          <h3 className="type-h3 break-words">
            <bdi>{name}</bdi>
          </h3>
          {description && <p className="text-muted">{description}</p>}
        </div>
        {canManageRoles && !isHead && (
          <span className="flex flex-none">
            <RiridaIconButton label={t('Edit {0}', name)} onClick={onEdit}>
              <RiridaPencil size={16} />
            </RiridaIconButton>
            {!role.is_protected && (
              <RiridaIconButton
                label={t('Delete {0}', name)}
                disabled={isBusy || appointments.length > 0}
                onClick={onDelete}
              >
                <RiridaTrash size={16} />
              </RiridaIconButton>
            )}
          </span>
        )}
      </header>
      <div className="flex flex-wrap items-center gap-x-sm gap-y-xs type-caption text-muted">
        <Badge variant="secondary">{role.scope_type === 'TEAM' ? t('Team') : t('Workspace')}</Badge>
        {role.is_protected && (
          <Badge variant="outline">
            <RiridaLock aria-hidden />
            {t('Protected')}
          </Badge>
        )}
        {role.is_system && <Badge variant="outline">{t('Default')}</Badge>}
        <span>{t('{0} assigned', formatNumber(appointments.length, language))}</span>
        {role.required_by && <span>{t('Required by: {0}', modules[role.required_by] ?? role.required_by)}</span>}
      </div>
      {appointments.length ? (
        <ul className="flex flex-col gap-sm">
          {appointments.map(appointment => {
            // The second line of a row names the team whose id equals scope_id. When no team
            // matches, as for a post that is not tied to one, the email stands there instead.
            const { id, user_email, scope_id } = appointment
            const person = personOf(user_email)
            return (
              <li key={id} className="flex items-center gap-sm">
                <PersonAvatar profile={person} />
                <span className="min-w-0 flex-1">
                  <bdi className="block truncate font-medium">{person.name}</bdi>
                  <bdi className="block truncate type-caption text-muted">
                    {teams.find(team => team.id === scope_id)?.name ?? user_email}
                  </bdi>
                </span>
                {mayAssign && !isHead && (
                  <RiridaIconButton
                    label={t('Remove {0}', person.name)}
                    disabled={isBusy}
                    onClick={() => onDismiss(appointment)}
                  >
                    <RiridaClose size={16} />
                  </RiridaIconButton>
                )}
              </li>
            )
          })}
        </ul>
      ) : (
        <p className="text-muted">{t('Nobody holds this role yet.')}</p>
      )}
      <div className="mt-auto flex flex-col gap-sm">
        <Button variant="outline" disabled={!mayAssign || isBusy} onClick={onAssign}>
          {isHead && appointments.length ? t('Replace the head') : t('Assign a member')}
        </Button>
        {isHead && (
          <Button variant="ghost" asChild>
            <Link to={createPageUrl('OfficeAutomation', { tab: 'settings' })}>{t('Manage in Organization')}</Link>
          </Button>
        )}
        {isHead && (
          <small className="type-caption text-muted">
            {t('Only the owner of the workspace appoints the head of Systems and Procedures.')}
          </small>
        )}
        {!isHead && !mayAssign && (
          <small className="type-caption text-muted">
            {t('Only the owner of the workspace can assign this role.')}
          </small>
        )}
      </div>
    </AppPanel>
  )
}
