import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/compose/copy.ts'
import { RecipientRow } from '#client/email/compose/RecipientRow.tsx'
import { EmailRecipientPicker } from '#client/email/shared/compose/EmailRecipientPicker.tsx'
import { recipientRoleLabel } from '#client/email/shared/compose/recipientRoleLabel.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { EmailRecipient, RecipientRole } from '#common/email/compose/content.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

interface RecipientsProps {
  recipients: readonly EmailRecipient[]
  onChange: (recipients: EmailRecipient[]) => void
  startsFocused?: boolean
}

/** All to whom a mail goes. Copies have a line once somebody wants it. */
export function Recipients({ recipients, onChange, startsFocused }: RecipientsProps) {
  const t = useText()
  const { language } = useLanguage()
  const [opened, setOpened] = useState<readonly RecipientRole[]>([])
  const [isChoosing, setIsChoosing] = useState(false)
  const isShown = (role: RecipientRole) => opened.includes(role) || recipients.some(person => person.role === role)
  const copies = (['CC', 'BCC'] as const).filter(role => !isShown(role))

  function toggle(address: string, isAdded: boolean, role: RecipientRole) {
    const others = recipients.filter(person => person.role !== role || !sameAddress(person.address, address))
    onChange(isAdded ? [...others, { role, address }] : others)
  }
  return (
    <div className="mail-recipients">
      <RecipientRow way="TO" {...{ recipients, onChange, startsFocused }}>
        <RiridaIconButton label={t('Choose workspace people')} onClick={() => setIsChoosing(true)}>
          <RiridaUserPlus size={16} />
        </RiridaIconButton>
        {copies.map(role => (
          <Button key={role} type="button" variant="ghost" size="sm" onClick={() => setOpened([...opened, role])}>
            {recipientRoleLabel(role, language)}
          </Button>
        ))}
      </RecipientRow>
      {(['CC', 'BCC'] as const).map(
        role =>
          isShown(role) && (
            <RecipientRow key={role} way={role} {...{ recipients, onChange }} startsFocused={opened.includes(role)} />
          ),
      )}
      {isChoosing && (
        <EmailRecipientPicker recipients={recipients} onToggle={toggle} onClose={() => setIsChoosing(false)} />
      )}
    </div>
  )
}
