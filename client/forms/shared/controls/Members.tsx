/*
 * Lets people pick members from the workspace directory, and leaves outside people in the same
 * answer untouched when the members are cleared. Choosing goes through `add`, which belongs to the
 * parent and drops duplicates; taking away filters `chosen` here.
 */
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Entry } from '#client/forms/shared/controls/PeopleControl.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { normalizeEmail } from '#common/access/principals.ts'

interface MembersProps extends FormControlProps {
  chosen: Entry[]
  add: (person: object) => void
}

/** Those of the people who belong to the workspace. */
export default function Members({ field, onChange, workspaceId, chosen, add }: MembersProps) {
  const t = useText()
  const { user } = useAuth()
  const { members, isLoading } = useMemberDirectory(workspaceId ?? undefined)
  // An entry without the `external` flag counts as a member, so older or plainer records still
  // appear in the picker.
  const inside = chosen.filter(({ external }) => external !== true)
  return (
    <PeopleMultiPicker
      ariaLabel={field.label}
      members={members}
      loading={isLoading}
      selectedEmails={inside.map(({ email }) => normalizeEmail(email))}
      currentUserEmail={user?.email}
      onClear={() => onChange(chosen.filter(({ external }) => external === true))}
      secondaryLabel={t('Workspace users')}
      showSelectedNames
      className="w-full"
      onToggle={(email, isChosen) => {
        // An email that the directory does not hold is added as a bare `{ email }`. Taking away
        // compares normalized emails, so `email` must come in that form.
        const member = members.find(each => each.email === email)
        if (isChosen) add(member ?? { email })
        else onChange(chosen.filter(other => normalizeEmail(other.email) !== email))
      }}
    />
  )
}
