import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useProfileIds } from '#client/crm/customers/shared/useProfileIds.ts'
import { useText } from '#client/crm/messaging/panel-support/copy.ts'
import { bindPanel, unbindPanel } from '#client/crm/messaging/panel-support/data.ts'
import { CredentialFields } from '#client/crm/messaging/panels/CredentialFields.tsx'
import { isWhole } from '#client/crm/messaging/panels/credentialRules.ts'
import { openPortalAccess } from '#client/crm/portal/shared/openPortalAccess.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SmsCredentials, SmsProviderId } from '#common/usage/smsPanels.ts'

interface BindPanelDialogProps {
  account: RecordOf<'CrmServiceAccount'>
  binding?: RecordOf<'PanelSupportBinding'>
  onClose: () => void
}

/** Says which panel is the customer's own, and who of them decides about it. */
export function BindPanelDialog({ account, binding, onClose }: BindPanelDialogProps) {
  const t = useText()
  const { id: account_id, name, customer_id } = account
  const customers = useProfileIds(customer_id)
  const {
    records: people,
    isLoading,
    error,
    reload,
  } = useRecords('PortalPrincipal', {
    query: { customer_id: customers, revoked_at: null },
    sort: 'label',
  })
  const [provider, setProvider] = useState<SmsProviderId>(binding?.provider ?? 'FARAPAYAMAK')
  const [credentials, setCredentials] = useState<SmsCredentials>({})
  const [chosen, setChosen] = useState(binding?.principal_id)
  const [ownershipEvidence, setEvidence] = useState(binding?.ownershipEvidence ?? '')
  const principal_id = people.find(({ id }) => id === chosen)?.id ?? people[0]?.id ?? ''
  const [isReviewed, setIsReviewed] = useReview(provider, credentials, principal_id, ownershipEvidence)
  const request = useRequest('PANEL_SUPPORT', account_id)
  return (
    <FormDialog
      title={binding ? t('Change panel') : t('Connect panel')}
      description={t(
        'The key is kept encrypted and sends nothing. Another panel or person ends all access given before.',
      )}
      saveLabel={t('Check and connect')}
      canSave={isReviewed && isWhole(provider, credentials) && !!principal_id && !!ownershipEvidence.trim()}
      request={request}
      save={() => request.send(bindPanel, { account_id, provider, credentials, principal_id, ownershipEvidence }, name)}
      otherAction={
        binding && { label: t('Forget this panel'), does: () => request.send(unbindPanel, { account_id }, name) }
      }
      onClose={onClose}
    >
      <CredentialFields
        provider={provider}
        credentials={credentials}
        onChange={(next, typed) => {
          setProvider(next)
          setCredentials(typed)
        }}
      />
      {!people.length && error ? (
        <ErrorNotice error={error} onRetry={reload} />
      ) : !people.length && !isLoading ? (
        <Notice
          action={
            <Button
              type="button"
              variant="link"
              onClick={() => {
                onClose()
                openPortalAccess({ customer_id })
              }}
            >
              {t('Invite customer')}
            </Button>
          }
        >
          {t('Nobody of this customer has joined their portal yet. They decide there who reads the panel.')}
        </Notice>
      ) : (
        <ChoiceField
          label={t('Who decides for the customer')}
          value={principal_id}
          onChange={setChosen}
          options={people.map(({ id, label, email }) => [id, email ? `${label} · ${email}` : label])}
        />
      )}
      <FormField label={t('How do you know that this panel is theirs?')}>
        <Textarea
          dir="auto"
          maxLength={1000}
          value={ownershipEvidence}
          onChange={event => setEvidence(event.target.value)}
        />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I have checked that this panel belongs to this customer.')}
      </Checkbox>
    </FormDialog>
  )
}
