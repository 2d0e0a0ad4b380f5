import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/teams/copy.ts'
import { createTeam } from '#client/teams/data.ts'
import { TeamMemberPicker } from '#client/teams/TeamMemberPicker.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Makes a team. It stays open, with all that was chosen, until the server has it. */
export function TeamDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const request = useRequest('TEAM')
  const { colleagues: members } = useMemberDirectory()
  const [name, setName] = useState('')
  const [chosen, setChosen] = useState<string[]>([])
  const [leads, setLeads] = useState<string[]>([])
  const leader_emails = leads.filter(email => chosen.includes(email))

  async function save() {
    await createTeam({ name: name.trim(), member_emails: chosen, leader_emails })
    toast({ title: t('Team created') })
  }

  return (
    <FormDialog
      title={t('New team')}
      saveLabel={t('Create team')}
      canSave={!!name.trim()}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Team name')}>
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new team begins with its name
          autoFocus
          dir="auto"
          maxLength={100}
          value={name}
          onChange={event => setName(event.target.value)}
        />
      </FormField>
      <TeamMemberPicker members={members} selectedEmails={chosen} onChange={setChosen} />
      {chosen.length > 0 && (
        <FormField label={t('Team Leads')}>
          <PeopleMultiPicker
            fitTrigger
            showSelectedNames
            members={members.filter(({ email }) => chosen.includes(email))}
            selectedEmails={leader_emails}
            secondaryLabel={t('Selected members')}
            emptyLabel={t('Nobody yet')}
            ariaLabel={t('Team Leads')}
            onClear={() => setLeads([])}
            onToggle={(email, isIn) => setLeads(now => (isIn ? [...now, email] : now.filter(each => each !== email)))}
          />
        </FormField>
      )}
    </FormDialog>
  )
}
