import { useText } from '#client/ui/people/copy.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'

interface OrganizationMemberPickerProps {
  members: readonly PersonFields[]
  /** An address, or an empty text. */
  value: string
  onChange: (email: string) => void
  label: string
  disabled?: boolean
}

/** Chooses the one person who holds a post. */
export function OrganizationMemberPicker({ members, value, onChange, label, disabled }: OrganizationMemberPickerProps) {
  const t = useText()
  return (
    <PeopleMultiPicker
      selectionMode="single"
      fitTrigger
      className="organization-member-picker"
      members={members}
      selectedEmails={[value]}
      onToggle={(email, isSelected) => onChange(isSelected ? email : '')}
      onClear={() => onChange('')}
      ariaLabel={label}
      disabled={disabled}
      emptyLabel={t('Select a member')}
      secondaryLabel={t('Workspace members')}
      noMatchesLabel={t('No eligible members found')}
      addLabel={t('Select')}
    />
  )
}
