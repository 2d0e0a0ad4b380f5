import { useText } from '#client/spaces/creation/copy.ts'
import { PeopleMultiPicker, type PeopleMultiPickerProps } from '#client/ui/people/PeopleMultiPicker.tsx'
import { normalizeEmail } from '#common/access/principals.ts'

interface ChosenPeopleProps extends Pick<PeopleMultiPickerProps, 'members' | 'loading' | 'primaryEmails'> {
  emails: string[]
  onChange: (emails: string[]) => void
  currentUserEmail: string
}

/** Who may open something private. Whoever makes it can not leave themselves out. */
export function ChosenPeople({ emails, onChange, currentUserEmail, ...props }: ChosenPeopleProps) {
  const t = useText()
  const own = normalizeEmail(currentUserEmail)
  return (
    <div>
      <div className="rd-label">{t('Allowed Members')}</div>
      <PeopleMultiPicker
        fitTrigger
        showSelectedNames
        ariaLabel={t('Allowed Members')}
        searchPlaceholder={t('Search by name or email...')}
        noMatchesLabel={t('No members found')}
        secondaryLabel={t('Workspace members')}
        selectedEmails={emails}
        protectedEmails={[own]}
        currentUserEmail={own}
        onToggle={(email, isSelected) =>
          onChange(isSelected ? [...emails, email] : emails.filter(other => other !== email))
        }
        onClear={removed => onChange(emails.filter(email => !removed.includes(email)))}
        {...props}
      />
    </div>
  )
}
