import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/support/staff/copy.ts'
import { RiridaHand } from '#client/ui/icons/RiridaHand.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { operatorRoles } from '#common/access/operators.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { operatorRoleLabels } from '#common/support/labels.ts'
import type { SupportTicketWork } from '#common/support/tickets.ts'

interface SupportAssigneeControlsProps {
  detail: Pick<SupportTicketWork, 'assignees' | 'assignmentTeams' | 'assignedTeamId' | 'assignedTo'>
  busy: boolean
  save: (change: { team: string } | { assigned_to: string | null }) => unknown
}

/** Who of the staff answers a case: one person, or a team while nobody has taken it. */
export function SupportAssigneeControls({ detail, busy, save }: SupportAssigneeControlsProps) {
  const t = useText()
  const { user } = useAuth()
  const { language } = useLanguage()
  const { assignees, assignmentTeams, assignedTeamId, assignedTo } = detail
  const nameOf = ({ id, name }: { id: string; name: string }) => {
    const role = operatorRoles.find(each => each === id)
    return role ? pickLanguageText(language, ...operatorRoleLabels[role]) : name
  }
  const responder = assignees.find(({ id }) => id === assignedTo)
  const canTake = assignedTo !== user?.id && assignees.some(({ id }) => id === user?.id)
  return (
    <div className="grid justify-items-start gap-xs">
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        showSelectedNames
        clearInMenu
        members={assignees}
        selectedEmails={responder ? [responder.email] : []}
        currentUserEmail={user?.email}
        disabled={busy}
        onToggle={(email, isSelected) => {
          const person = assignees.find(each => each.email.toLowerCase() === email.toLowerCase())
          if (person) save({ assigned_to: isSelected ? person.id : null })
        }}
        onClear={() => save({ assigned_to: null })}
        teamBrowser={{
          teams: assignmentTeams.map(team => ({ ...team, name: nameOf(team) })),
          selectedId: assignedTeamId,
          onSelect: team => save({ team }),
          backLabel: t('All assignees'),
          assignLabel: team => t('Assign to team · {0}', team),
          browseLabel: team => t('Browse members · {0}', team),
          unavailableLabel: t('Team unavailable'),
        }}
        ariaLabel={t('Assigned to')}
        emptyLabel={t('Team queue')}
        clearLabel={t('Return to team queue')}
        searchPlaceholder={t('Search name or email…')}
        noMatchesLabel={t('No matching people')}
        selectedLabel={t('Selected')}
        secondaryLabel={t('Ririda staff')}
        meLabel={t('Me')}
        removeLabel={t('Remove')}
        addLabel={t('Assign')}
      />
      {canTake && (
        <Button variant="ghost" size="sm" disabled={busy} onClick={() => save({ assigned_to: user!.id })}>
          <RiridaHand size={14} />
          {t('Assign to me')}
        </Button>
      )}
    </div>
  )
}
