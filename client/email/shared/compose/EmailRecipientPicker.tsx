import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/shared/compose/copy.ts'
import { recipientRoleLabel } from '#client/email/shared/compose/recipientRoleLabel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import {
  type EmailRecipient,
  MOST_RECIPIENTS,
  type RecipientRole,
  recipientRoles,
} from '#common/email/compose/content.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

interface EmailRecipientPickerProps {
  /** "vacation": they are to get automatic replies. */
  purpose?: 'recipients' | 'vacation'
  recipients: readonly EmailRecipient[]
  onToggle: (email: string, isAdded: boolean, role: RecipientRole) => void
  onClose: () => void
}

/** Takes people of the workspace as recipients, whose addresses nobody has to know. */
export function EmailRecipientPicker({
  purpose = 'recipients',
  recipients,
  onToggle,
  onClose,
}: EmailRecipientPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const { members } = useMemberDirectory()
  const isVacation = purpose === 'vacation'
  const [role, setRole] = useState<RecipientRole>('TO')
  const named = recipients.filter(({ address }) => address.trim())
  const find = (email: string) => named.find(({ address }) => sameAddress(address, email))
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Choose workspace people')}</DialogTitle>
          <DialogDescription>
            {isVacation
              ? t('Choose the people who may receive your automatic reply.')
              : t('Choose a recipient role, then add a current workspace person. Review everyone before sending.')}
          </DialogDescription>
        </DialogHeader>
        {!isVacation && (
          <ChoiceField
            className="my-lg"
            label={t('Recipient role')}
            value={role}
            onChange={setRole}
            options={recipientRoles.map(role => [role, recipientRoleLabel(role, language)])}
          />
        )}
        <PeopleOptionList
          variant="compact"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has opened it to find people
          autoFocus
          profiles={toProfiles(members)}
          selectedEmails={named.flatMap(person => (person.role === role ? person.address : []))}
          currentUserEmail={user?.email}
          isOptionDisabled={({ email }, isSelected) =>
            !isSelected && (named.length >= MOST_RECIPIENTS || !!find(email))
          }
          onToggle={(email, isAdded) => onToggle(email, isAdded, role)}
          searchPlaceholder={t('Search workspace name or email…')}
          labels={{
            selected: isVacation ? t('Selected contacts') : t('Selected recipients'),
            people: t('Workspace people'),
          }}
        />
        <DialogFooter>
          <Button type="button" onClick={onClose}>
            {isVacation ? t('Done choosing contacts') : t('Done choosing recipients')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
