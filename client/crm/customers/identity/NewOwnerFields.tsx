import { useText } from '#client/crm/customers/copy.ts'
import { ReasonField } from '#client/crm/customers/identity/ReasonField.tsx'
import { ColleaguesNotice } from '#client/crm/records/shared/people/PeopleFields.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

interface NewOwner {
  owner_email: string
  evidence: string
}

interface NewOwnerFieldsProps {
  /** Who has the customers now. */
  owner: string
  value: NewOwner
  onChange: <Name extends keyof NewOwner>(name: Name, value: NewOwner[Name]) => void
}

/** Who gets customers, and why. */
export function NewOwnerFields({ owner, value, onChange }: NewOwnerFieldsProps) {
  const t = useText()
  const { people } = useCrmPeople()
  const { members } = useMemberDirectory()
  return (
    <>
      <ColleaguesNotice />
      <FormField label={t('Owner')}>
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          canClear={false}
          members={members.filter(each => each.email === owner || people.includes(each))}
          selectedEmails={[value.owner_email]}
          ariaLabel={t('Find a colleague by email')}
          onToggle={email => onChange('owner_email', email)}
        />
      </FormField>
      <ReasonField
        label={t('Handoff reason and evidence')}
        value={value.evidence}
        onChange={next => onChange('evidence', next)}
      />
    </>
  )
}
