import '#client/crm/records/shared/fields/ContactFields.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { homeCountry } from '#client/crm/records/shared/fields/homeCountry.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { isInternational, phoneCountryName, SMS_COUNTRIES } from '#common/account/phoneNumbers.ts'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import type { ContactKind } from '#common/crm/customers/records.ts'

const takeFocus = (input: HTMLElement | null) => input?.focus()

interface ContactFieldsProps {
  contacts: readonly TypedContact[]
  onChange: (contacts: TypedContact[]) => void
}

/** The phone numbers and addresses of a customer, each with what it is called. */
export function ContactFields({ contacts, onChange }: ContactFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const [added, setAdded] = useState<number>()
  const change = (at: number, patch: Partial<TypedContact>) =>
    onChange(contacts.map((contact, place) => (place === at ? { ...contact, ...patch } : contact)))
  const add = (kind: ContactKind) => {
    setAdded(contacts.length)
    onChange([...contacts, { kind, value: '', ...(kind === 'PHONE' && { country: homeCountry(language, timeZone) }) }])
  }
  return (
    <>
      {contacts.map(({ kind, value, label = '', extension = '', country = '' }, at) => (
        <fieldset key={at} className="customer-contact" aria-label={kind === 'PHONE' ? t('Phone') : t('Email')}>
          <FormField label={kind === 'PHONE' ? t('Phone') : t('Email')} className="customer-contact-value">
            <Input
              ref={at === added ? takeFocus : undefined}
              type={kind === 'PHONE' ? 'tel' : 'email'}
              dir="ltr"
              maxLength={200}
              value={value}
              onChange={event => change(at, { value: event.target.value })}
            />
          </FormField>
          {kind === 'PHONE' && !isInternational(value) && (
            <ChoiceField
              label={t('Country')}
              placeholder={t('Country')}
              value={country}
              onChange={country => change(at, { country })}
              options={SMS_COUNTRIES.map(each => [
                each.code,
                `${phoneCountryName(each, language)} \u2066${each.callingCode}\u2069`,
              ])}
            />
          )}
          {kind === 'PHONE' && (
            <FormField label={t('Extension')} className="customer-contact-extension">
              <Input
                dir="ltr"
                inputMode="numeric"
                maxLength={200}
                value={extension}
                onChange={event => change(at, { extension: event.target.value })}
              />
            </FormField>
          )}
          <FormField label={t('Label')}>
            <Input
              dir="auto"
              maxLength={200}
              value={label}
              onChange={event => change(at, { label: event.target.value })}
            />
          </FormField>
          <RiridaIconButton
            label={`${t('Remove')}: ${value || (kind === 'PHONE' ? t('Phone') : t('Email'))}`}
            onClick={() => {
              setAdded(undefined)
              onChange(contacts.filter((_, place) => place !== at))
            }}
          >
            <RiridaTrash size={16} />
          </RiridaIconButton>
        </fieldset>
      ))}
      <div className="flex flex-wrap gap-sm">
        <Button type="button" variant="outline" size="sm" onClick={() => add('PHONE')}>
          <RiridaPlus size={14} />
          {t('Add phone number')}
        </Button>
        <Button type="button" variant="outline" size="sm" onClick={() => add('EMAIL')}>
          <RiridaPlus size={14} />
          {t('Add email address')}
        </Button>
      </div>
    </>
  )
}
