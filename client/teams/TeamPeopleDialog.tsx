import { useState } from 'react'
import { useText } from '#client/teams/copy.ts'
import { updateTeam } from '#client/teams/data.ts'
import { TeamMemberPicker } from '#client/teams/TeamMemberPicker.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

interface TeamPeopleDialogProps {
  team: RecordOf<'Team'>
  /** Whether it is about all who belong to the team, or about those who lead it. */
  asks: 'members' | 'leaders'
  onClose: () => void
}

/** Says who belongs to a team, or leads it. Only what changes here is sent: others may change the team meanwhile. */
export function TeamPeopleDialog({ team, asks, onClose }: TeamPeopleDialogProps) {
  const t = useText()
  const { colleagues: members } = useMemberDirectory()
  const isAboutLeaders = asks === 'leaders'
  const [before] = useState(() => {
    const emails = (isAboutLeaders ? team.leader_emails : team.member_emails) ?? []
    // Whoever has left the workspace keeps their place for the day they come back.
    return emails.filter(email => members.some(member => member.email === email))
  })
  const [chosen, setChosen] = useState(before)

  async function save() {
    const add = chosen.filter(email => !before.includes(email))
    const remove = before.filter(email => !chosen.includes(email))
    if (!add.length && !remove.length) return
    await updateTeam({ team_id: team.id, [asks]: { add, remove } })
    toast({ title: isAboutLeaders ? t('Team Leads updated') : t('Team updated') })
  }

  return (
    <FormDialog
      title={isAboutLeaders ? t('Team Leads') : t('Team members')}
      description={<bdi>{team.name}</bdi>}
      saveLabel={t('Save')}
      save={save}
      onClose={onClose}
    >
      <TeamMemberPicker
        autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- nothing else is asked
        members={members}
        selectedEmails={chosen}
        onChange={setChosen}
        selectedLabel={isAboutLeaders ? t('Team Leads') : undefined}
      />
    </FormDialog>
  )
}
