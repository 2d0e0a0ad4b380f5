/*
 * Lists the business roles as cards and runs the changes that are started from them. Roles and
 * appointments arrive as two separate lists and are joined here by role key, so each card sees
 * only its own holders. Editing and assigning open dialogs that save by themselves, while deleting
 * and removing first ask for confirmation and then run under one busy flag shared by all cards.
 */
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppointmentDialog } from '#client/office/businessRoles/AppointmentDialog.tsx'
import { BusinessRoleCard } from '#client/office/businessRoles/BusinessRoleCard.tsx'
import { BusinessRoleDialog } from '#client/office/businessRoles/BusinessRoleDialog.tsx'
import { useText } from '#client/office/businessRoles/copy.ts'
import { deleteBusinessRoleDefinition, dismiss } from '#client/office/businessRoles/data.ts'
import { useBusinessRoles } from '#client/office/shared/useBusinessRoles.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { type Appointment, type BusinessRole, businessRoleName } from '#common/office/businessRoles/businessRoles.ts'

/** The posts of the company, and who holds them. */
export default function BusinessRolesSettings() {
  const t = useText()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()
  const { canManageRoles } = useWorkspaceAccess()
  // The organization is needed only by the appointment dialog, which reads the present head and
  // the revision from it.
  const { roles, appointments, organization, isLoading, error, reload } = useBusinessRoles()
  const personOf = usePersonOf()
  // Null keeps the dialog closed, 'new' opens it empty, and a role opens it for editing. The word
  // 'new' is turned into null before it reaches the dialog.
  const [edited, setEdited] = useState<BusinessRole | 'new' | null>(null)
  const [assigned, setAssigned] = useState<BusinessRole | null>(null)
  // One flag for the whole page: while one role is being deleted, the delete, remove and assign
  // buttons of every card are disabled.
  const [isBusy, setIsBusy] = useState(false)

  // Gives false without showing any question while a change is running, so callers treat being
  // busy like a refusal.
  async function ask(question: { title: string; emphasis: string; description: string; confirmLabel: string }) {
    return !isBusy && confirm({ ...question, tone: 'danger', cancelLabel: t('Cancel') })
  }
  // Takes the work as a function, so that it starts only after the flag is set. The flag drops
  // once attempt has resolved.
  async function change(work: () => Promise<unknown>, words: { done: string; failed: string }) {
    setIsBusy(true)
    await attempt(work, words)
    setIsBusy(false)
  }

  async function deleteRole(role: BusinessRole) {
    const isSure = await ask({
      title: t('Delete business role'),
      emphasis: businessRoleName(role, language),
      description: t('It disappears from this list for everybody.'),
      confirmLabel: t('Delete'),
    })
    if (!isSure) return
    // Only the key is sent, as the card offers deletion solely for roles without appointments.
    await change(() => deleteBusinessRoleDefinition({ role_key: role.role_key }), {
      done: t('Business role deleted'),
      failed: t('Business role not deleted'),
    })
  }

  async function removeBusinessRoleAssignment(appointment: Appointment) {
    const isSure = await ask({
      title: t('Remove from business role'),
      emphasis: personOf(appointment.user_email).name,
      description: t('Their access to the workspace stays as it is.'),
      confirmLabel: t('Remove'),
    })
    if (!isSure) return
    // For a team lead this takes the person out of the leaders of the team; for other posts it
    // deletes the assignment.
    await change(() => dismiss(appointment), {
      done: t('Assignment removed'),
      failed: t('Assignment not removed'),
    })
  }

  // The dialogs stand outside the loading branch, so a list that goes back to loading does not
  // unmount an open form and lose what was typed.
  return (
    <>
      <SectionHeader
        title={t('Business roles')}
        description={t('Who holds which post in the company. What people may do is set with their access roles.')}
        action={
          canManageRoles && (
            <Button onClick={() => setEdited('new')}>
              <RiridaPlus size={16} />
              {t('New business role')}
            </Button>
          )
        }
      />
      {isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <AppPageGrid>
          {roles.map(role => (
            <BusinessRoleCard
              key={role.role_key}
              role={role}
              appointments={appointments.filter(({ role_key }) => role_key === role.role_key)}
              isBusy={isBusy}
              onEdit={() => setEdited(role)}
              onDelete={() => void deleteRole(role)}
              onAssign={() => setAssigned(role)}
              onDismiss={appointment => void removeBusinessRoleAssignment(appointment)}
            />
          ))}
        </AppPageGrid>
      )}
      {edited && <BusinessRoleDialog role={edited === 'new' ? null : edited} onClose={() => setEdited(null)} />}
      {assigned && <AppointmentDialog role={assigned} organization={organization} onClose={() => setAssigned(null)} />}
    </>
  )
}
