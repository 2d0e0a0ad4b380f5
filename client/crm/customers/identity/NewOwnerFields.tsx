/*
 * Draws the fields that any change of owner needs, for both the hand-on and the transfer dialog.
 * It keeps no state: the values come from the caller's draft, and each edit goes back under its
 * field name.
 */
import { useText } from '#client/crm/customers/copy.ts'
import { ReasonField } from '#client/crm/customers/identity/ReasonField.tsx'
import { ColleaguesNotice, OwnerField } from '#client/crm/records/shared/people/PeopleFields.tsx'

interface NewOwner {
  owner_email: string
  evidence: string
}

interface NewOwnerFieldsProps {
  /** Who has the customers now. */
  owner: string
  value: NewOwner
  /**
   * The type parameter ties each name to the type of its value, and draft.update can be passed
   * here directly.
   */
  onChange: <Name extends keyof NewOwner>(name: Name, value: NewOwner[Name]) => void
}

/** Who gets customers, and why. */
export function NewOwnerFields({ owner, value, onChange }: NewOwnerFieldsProps) {
  const t = useText()
  return (
    <>
      <ColleaguesNotice />
      <OwnerField saved={owner} value={value.owner_email} onChange={email => onChange('owner_email', email)} />
      <ReasonField
        label={t('Handoff reason and evidence')}
        value={value.evidence}
        onChange={next => onChange('evidence', next)}
      />
    </>
  )
}
