import '#client/crm/customers/customers.css'
import { ContactLink } from '#client/crm/customers/ContactLink.tsx'
import { useText } from '#client/crm/customers/copy.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { openCustomerEditor } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/** The ways to reach a customer. */
export function ContactList({ profiles, canEdit }: Pick<CustomerSectionProps, 'profiles' | 'canEdit'>) {
  const t = useText()
  const field = useFields('CUSTOMER').find(({ name }) => name === 'contact_points')
  const { id } = profiles[0]!
  const contact_points = profiles.flatMap(({ id, name, contact_points = [] }) =>
    contact_points.map(contact => ({
      ...contact,
      from: profiles.length > 1 ? name : '',
      key: `${id} ${contact.kind} ${contact.normalized_value}`,
    })),
  )
  if (!contact_points.length)
    return canEdit && field && !field.isLocked ? (
      <Button variant="link" size="sm" className="-ms-sm mt-sm" onClick={() => openCustomerEditor({ customer_id: id })}>
        {t('Add a phone number or an email address')}
      </Button>
    ) : null
  const copy = (value: string) =>
    attempt(() => writeClipboardText(value), { done: t('Copied'), failed: t('This was not copied.') })
  return (
    <ul className="customer-points" aria-label={t('Contact ways')}>
      {contact_points.map(contact => (
        <li key={contact.key}>
          {contact.kind === 'PHONE' ? <RiridaPhone size={16} /> : <RiridaMail size={16} />}
          <bdi className="truncate text-muted">
            {contact.label || contact.from || (contact.kind === 'PHONE' ? t('Phone') : t('Email'))}
          </bdi>
          <ContactLink contact={contact} />
          <RiridaIconButton label={`${t('Copy')}: ${contact.value}`} onClick={() => void copy(contact.value)}>
            <RiridaCopy size={14} />
          </RiridaIconButton>
        </li>
      ))}
    </ul>
  )
}
