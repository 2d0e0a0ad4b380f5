import { useState } from 'react'
import { useText } from '#client/meetings/copy.ts'
import { type MeetPerson, useMeetPeople } from '#client/meetings/useMeetPeople.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'

const ALL = 'all'

interface MeetPeoplePickerProps {
  currentEmail: string
  selectedEmails: readonly string[]
  onChange: (emails: string[]) => void
}

/** Chooses whom to invite, out of all workspaces of the person or of one. */
export function MeetPeoplePicker({ currentEmail, selectedEmails, onChange }: MeetPeoplePickerProps) {
  const t = useText()
  const workspaces = useShellContext()?.workspaces ?? []
  const people = useMeetPeople()
  const [from, setFrom] = useState(ALL)
  const isOffered = ({ email, workspace_ids }: MeetPerson) =>
    email !== currentEmail && (from === ALL || workspace_ids.includes(from) || selectedEmails.includes(email))
  return (
    <FormField label={t('People to invite')}>
      <div className="meeting-people">
        <PeopleMultiPicker
          members={people.filter(isOffered)}
          selectedEmails={selectedEmails}
          onToggle={(email, isSelected) =>
            onChange(isSelected ? [...selectedEmails, email] : selectedEmails.filter(each => each !== email))
          }
          onClear={() => onChange([])}
          showSelectedNames
          ariaLabel={t('People to invite')}
          emptyLabel={t('Choose people')}
          secondaryLabel={t('People')}
          searchPlaceholder={t('Search name or email…')}
          noMatchesLabel={t('No people found.')}
          addLabel={t('Add')}
          removeLabel={t('Remove')}
          fitTrigger
        />
        {workspaces.length > 1 && (
          <WorkspaceSelect
            value={from}
            onValueChange={setFrom}
            ariaLabel={t('People from workspace')}
            workspaces={[{ id: ALL, name: t('All workspaces') }, ...workspaces]}
          />
        )}
      </div>
    </FormField>
  )
}
