/*
 * Collects a provider, its credentials and an optional name, sends them with connectPanel and
 * hands the record that comes back to onSaved. CredentialFields reports provider and credentials
 * together, while the name is kept apart and survives a change of provider. The same form serves a
 * new account and the renewal of an existing one; the presence of panel decides which. What
 * follows a successful save is the parent's choice: PanelConnectionWizard either closes or goes on
 * to the lines.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { CredentialFields } from '#client/crm/messaging/panels/CredentialFields.tsx'
import { isWhole } from '#client/crm/messaging/panels/credentialRules.ts'
import { connectPanel } from '#client/crm/messaging/panels/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { SMS_PROVIDERS, type SmsCredentials, type SmsProviderId } from '#common/usage/smsPanels.ts'

type Panel = RecordOf<'SmsPanel'>

interface PanelCredentialsStepProps {
  /** Missing for a new one. */
  panel?: Panel
  onClose: () => void
  /**
   * Receives the record that connectPanel answered with, not the one passed in, so its enabled
   * flag is the one after the save.
   */
  onSaved: (panel: Panel) => void
}

/** Asks for what opens an account. It lives only as long as this is open. */
export function PanelCredentialsStep({ panel, onClose, onSaved }: PanelCredentialsStepProps) {
  const t = useText()
  const [provider, setProvider] = useState<SmsProviderId>(panel?.provider ?? 'FARAPAYAMAK')
  const { fields, name: providerName } = SMS_PROVIDERS[provider]
  // Only the account name can be filled in beforehand, and it belongs under the first field of the
  // panel's provider. The other fields start out absent, and isWhole decides when enough has been
  // entered to save.
  const [credentials, setCredentials] = useState<SmsCredentials>(
    panel?.accountName ? { [fields[0]]: panel.accountName } : {},
  )
  const [name, setName] = useState(panel?.name ?? '')
  // A new panel has no id yet, so its request goes by the record type instead.
  const request = useRequest('CRM_CONFIGURATION', panel?.id ?? 'SmsPanel')
  return (
    <FormDialog
      title={panel ? t('Replace credentials') : t('Connect panel')}
      description={t('Your key is encrypted for this workspace. This check sends no SMS.')}
      saveLabel={t('Connect and check')}
      closeLabel={t('Close and clear credentials')}
      canSave={isWhole(provider, credentials)}
      request={request}
      save={async () => {
        // With no panel this is undefined, and spreading it adds nothing to the body. An existing
        // panel sends its id and the revision this form has seen.
        const about = panel && { id: panel.id, revision: panel.record_revision }
        // onSaved runs only once the request has succeeded; if send throws, the wizard stays on
        // this step. An empty name is sent as it is, and only the label of the request falls back
        // to the provider's name.
        onSaved(await request.send(connectPanel, { ...about, provider, name, credentials }, name || providerName))
        return false
      }}
      onClose={onClose}
    >
      <CredentialFields
        provider={provider}
        credentials={credentials}
        accountName={panel?.accountName}
        onChange={(next, typed) => {
          // Both change in the same event, so the fields are not drawn for one provider with the
          // credentials of another.
          setProvider(next)
          setCredentials(typed)
        }}
      />
      <FormField label={t('Panel name (optional)')}>
        <Input
          dir="auto"
          maxLength={160}
          placeholder={providerName}
          value={name}
          onChange={event => setName(event.target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
