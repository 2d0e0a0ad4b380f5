import { useEffect, useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { candidatesIn } from '#client/crm/customers/shared/candidatesIn.ts'
import { followLeaving } from '#client/crm/foundation/shared/followLeaving.ts'
import { useText } from '#client/crm/messaging/phonebooks/copy.ts'
import { importVaultPhone, type VaultPhoneSelection } from '#client/crm/messaging/phonebooks/data.ts'
import { homeCountry } from '#client/crm/records/shared/fields/homeCountry.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useVault } from '#client/vault/shared/useVault.ts'
import { isInternational, phoneCountryName, SMS_COUNTRIES } from '#common/account/phoneNumbers.ts'
import type { DuplicateCandidate } from '#common/crm/customers/functions.ts'

/** Takes one name and number from the vault. It closes with the vault, and for whoever turns to another window. */
export default function VaultImportDialog({
  onClose,
  item_id,
  version,
  ...selected
}: VaultPhoneSelection & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const request = useRequest('VAULT_PHONE_IMPORT', item_id)
  const [name, setName] = useState(selected.name)
  const [phone, setPhone] = useState(selected.phone)
  const [country, setCountry] = useState(homeCountry(language, timeZone))
  const [isConfirmed, setIsConfirmed] = useState(false)
  const [candidates, setCandidates] = useState<DuplicateCandidate[]>([])
  const [reason, setReason] = useState('')
  const isUnlocked = !!useVault().session
  useEffect(() => (isUnlocked ? followLeaving(onClose) : onClose()), [isUnlocked, onClose])

  async function save() {
    const typed = { item_id, version, name, phone, ...(!isInternational(phone) && { country }) }
    const duplicate_review = { customer_ids: candidates.map(({ id }) => id), reason }
    try {
      const saved = await request.send(importVaultPhone, { ...typed, ...(candidates.length && { duplicate_review }) })
      toast({
        title: t('“{0}” is in the phone book', saved.name),
        action: (
          <ToastAction asChild>
            <Link to={createPageUrl('CRM', { section: 'phonebook', customer: saved.id })}>{t('Open')}</Link>
          </ToastAction>
        ),
      })
      return true
    } catch (error) {
      const found = candidatesIn(error)
      if (!found) throw error
      setCandidates(found)
      return false // there is more to ask
    }
  }
  return (
    <FormDialog
      title={t('Import a Vault phone contact')}
      description={t('Only this name and number leave the vault. This closes when you turn to another window.')}
      saveLabel={t('Import selected contact')}
      canSave={!!name.trim() && !!phone.trim() && isConfirmed && (!candidates.length || !!reason.trim())}
      request={request}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Selected name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      <FormField label={t('Selected phone')}>
        <Input
          dir="ltr"
          type="tel"
          maxLength={200}
          value={phone}
          onChange={event => {
            setPhone(event.target.value)
            setCandidates([]) // they share the number before
          }}
        />
      </FormField>
      {!isInternational(phone) && (
        <ChoiceField
          label={t('Country')}
          value={country}
          onChange={code => {
            setCountry(code)
            setCandidates([])
          }}
          options={SMS_COUNTRIES.map(each => [
            each.code,
            `${phoneCountryName(each, language)} \u2066${each.callingCode}\u2069`,
          ])}
        />
      )}
      {candidates.length > 0 && (
        <>
          <Notice>
            {t('This phone is shared. Review every candidate and confirm why the identity is separate.')}
            <ul>
              {candidates.map(({ id, name, archived }) => (
                <li key={id}>
                  <bdi>{name}</bdi>
                  {archived && ` · ${t('Archived')}`}
                </li>
              ))}
            </ul>
          </Notice>
          <FormField label={t('Reason for a separate identity')}>
            <Textarea dir="auto" maxLength={500} value={reason} onChange={event => setReason(event.target.value)} />
          </FormField>
        </>
      )}
      <Checkbox checked={isConfirmed} onCheckedChange={setIsConfirmed}>
        {t('Import only this name and phone into the workspace phone book.')}
      </Checkbox>
    </FormDialog>
  )
}
