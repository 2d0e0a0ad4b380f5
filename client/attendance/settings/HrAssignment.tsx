import { useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { normalizeEmails } from '#common/access/principals.ts'

/** Who approves leave as HR, and reads everybody's records. Only the owner says so. */
export function HrAssignment() {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  const { members } = useMemberDirectory()
  const stored = normalizeEmails([...(workspace?.hr_approver_emails ?? [])])
  /** What was just chosen, until the server has it. */
  const [chosen, setChosen] = useState<string[]>()
  const selected = chosen ?? stored

  async function saveHrAssignment(emails: string[]) {
    if (!emails.length) return toast({ variant: 'destructive', title: t('Choose at least one person for HR.') })
    setChosen(emails)
    await attempt(() => wellbeingApi.saveHrApprovers({ emails }), {
      failed: t('Could not save HR assignment'),
      done: t('HR assignment saved'),
    })
    setChosen(undefined)
  }
  return (
    <SettingsPanel
      icon={RiridaTeams}
      title={t('HR')}
      description={t('They approve leave, plan shifts and read everybody’s hours.')}
    >
      <PeopleMultiPicker
        fitTrigger
        showSelectedNames
        members={members.filter(({ is_active_workspace_member }) => is_active_workspace_member)}
        selectedEmails={selected}
        disabled={!!chosen}
        ariaLabel={t('HR')}
        emptyLabel={t('Nobody yet')}
        onClear={emails => void saveHrAssignment(selected.filter(each => !emails.includes(each)))}
        onToggle={(email, isSelected) =>
          void saveHrAssignment(isSelected ? [...selected, email] : selected.filter(each => each !== email))
        }
      />
    </SettingsPanel>
  )
}
