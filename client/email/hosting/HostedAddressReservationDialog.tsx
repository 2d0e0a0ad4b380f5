import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/email/hosting/copy.ts'
import { reserveHostedAddress } from '#client/email/hosting/data.ts'
import { openHostedResource } from '#client/email/shared/openHostedResource.ts'
import { useEmailPeople } from '#client/email/shared/useEmailPeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { HostedMailOptions } from '#common/email/hosting/functions.ts'
import { MOST_LOCAL_PART } from '#common/email/hosting/operations.ts'
import type { AddressKind } from '#common/email/hosting/records.ts'

interface HostedAddressReservationDialogProps {
  options: HostedMailOptions
  onClose: () => void
}

/** Keeps an address for somebody. What can be done with it next opens by itself. */
export function HostedAddressReservationDialog({ options, onClose }: HostedAddressReservationDialogProps) {
  const t = useText()
  const { user } = useAuth()
  const colleagues = useEmailPeople()
  const request = useRequest('HOSTING_OPERATION')
  const { addressDomains, platformDomains } = options
  const [form, setForm] = useState(() => {
    const isOnly = addressDomains.length + platformDomains.length === 1
    return {
      kind: 'PERSONAL' as AddressKind,
      name: '',
      localPart: '',
      domainId: (isOnly && addressDomains[0]?.id) || '',
      platformDomainId: (isOnly && platformDomains[0]?.id) || '',
      ownerUserId: user?.id ?? '',
      allowedUserIds: [] as string[],
      isReviewed: false,
    }
  })
  const { kind, name, localPart, domainId, platformDomainId, ownerUserId, allowedUserIds, isReviewed } = form
  /** What was reviewed was another address. */
  const change = (patch: Partial<typeof form>) => setForm(form => ({ ...form, isReviewed: false, ...patch }))
  const domain =
    addressDomains.find(({ id }) => id === domainId)?.name ??
    platformDomains.find(({ id }) => id === platformDomainId)?.asciiName

  async function save() {
    const { resource_id } = await request.send(
      reserveHostedAddress,
      {
        ...(platformDomainId ? { platformDomainId } : { domainId }),
        kind,
        localPart: localPart.trim(),
        name: name.trim(),
        ownerUserId,
        allowedUserIds,
      },
      `${localPart}@${domain}`,
    )
    openHostedResource({ id: resource_id })
  }

  return (
    <FormDialog
      title={t('Reserve an original address')}
      description={t('Reserve globally before creating any server mailbox. Credentials remain on the server.')}
      saveLabel={t('Reserve address')}
      canSave={isReviewed && !!name.trim() && !!localPart.trim() && !!ownerUserId && !!domain}
      request={request}
      save={save}
      onClose={onClose}
      closeLabel={t('Close')}
    >
      <ChoiceField
        label={t('Mailbox type')}
        value={kind}
        onChange={kind => change({ kind, allowedUserIds: [] })}
        options={[
          ['PERSONAL', t('Personal')],
          ['SHARED', t('Shared')],
          ['ALIAS', t('Local alias')],
        ]}
      />
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={160} value={name} onChange={({ target }) => change({ name: target.value })} />
      </FormField>
      <FormField label={t('Address name')}>
        <Input
          dir="ltr"
          autoCapitalize="none"
          autoComplete="off"
          spellCheck={false}
          maxLength={MOST_LOCAL_PART}
          value={localPart}
          onChange={({ target }) => change({ localPart: target.value })}
        />
      </FormField>
      {addressDomains.length > 0 && (
        <ChoiceField
          label={t('Verified workspace domain')}
          placeholder={t('Choose a domain')}
          value={domainId}
          onChange={domainId => change({ domainId, platformDomainId: '' })}
          options={addressDomains.map(({ id, name }) => [id, name] as const)}
        />
      )}
      {platformDomains.length > 0 ? (
        <ChoiceField
          label={t('Ririda address domain')}
          placeholder={t('Choose a qualified domain')}
          value={platformDomainId}
          onChange={platformDomainId => change({ platformDomainId, domainId: '' })}
          options={platformDomains.map(({ id, asciiName }) => [id, asciiName] as const)}
        />
      ) : (
        <p className="text-muted">{t('Ririda’s address domain is unset.')}</p>
      )}
      {localPart.trim() && domain && (
        <output aria-label={t('Email address preview')} dir="ltr" className="hosted-preview">
          {localPart.trim().toLowerCase()}@{domain}
        </output>
      )}
      <ChoiceField
        label={t('Original owner')}
        value={ownerUserId}
        onChange={ownerUserId =>
          change({ ownerUserId, allowedUserIds: allowedUserIds.filter(id => id !== ownerUserId) })
        }
        options={colleagues.map(({ id, name, email }) => [id, `${name} · ${email}`] as const)}
      />
      {kind === 'SHARED' && (
        <fieldset className="hosted-people">
          <legend className="rd-label">{t('Explicit colleagues with shared mailbox access')}</legend>
          {colleagues
            .filter(({ id }) => id !== ownerUserId)
            .map(({ id, name }) => (
              <Checkbox
                key={id}
                checked={allowedUserIds.includes(id)}
                onCheckedChange={isOn =>
                  change({
                    allowedUserIds: isOn ? [...allowedUserIds, id] : allowedUserIds.filter(each => each !== id),
                  })
                }
              >
                <bdi>{name}</bdi>
              </Checkbox>
            ))}
        </fieldset>
      )}
      <Checkbox checked={isReviewed} onCheckedChange={isReviewed => change({ isReviewed })}>
        {t('I reviewed this address and explicit ownership.')}
      </Checkbox>
    </FormDialog>
  )
}
