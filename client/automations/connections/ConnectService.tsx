import { useState } from 'react'
import { useText } from '#client/automations/connections/copy.ts'
import { connectAutomationService } from '#client/automations/connections/data.ts'
import type { ServiceToConnect } from '#client/automations/connections/openConnectService.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { connectedServices } from '#common/automations/connections/services.ts'

export default function ConnectService({ service, connection, onClose }: ServiceToConnect & { onClose: () => void }) {
  const t = useText()
  const { name, address: usual } = connectedServices[service]
  const [address, setAddress] = useState(connection?.address ?? usual)
  const [account, setAccount] = useState(connection?.account ?? '')
  const [token, setToken] = useState('')
  // A token that was entered for one place is not sent to another.
  const isStored = connection?.address === address.trim() && connection.account === account.trim()
  return (
    <FormDialog
      title={t('Connect {0}', name)}
      saveLabel={t('Connect')}
      canSave={!!address.trim() && (isStored || !!token.trim())}
      save={async () => {
        await connectAutomationService({ service, address, account, ...(token.trim() && { token }) })
        toast({ title: t('{0} is connected', name) })
      }}
      onClose={onClose}
    >
      <FormField label={t('Address')}>
        <Input
          type="url"
          dir="ltr"
          maxLength={300}
          placeholder={usual || 'https://example.atlassian.net'}
          value={address}
          onChange={({ target }) => setAddress(target.value)}
        />
      </FormField>
      {service === 'jira' && (
        <FormField
          label={t('Whose token it is')}
          hint={t('An email address. Leave it empty for a server of your own.')}
        >
          <Input
            type="email"
            dir="ltr"
            maxLength={300}
            autoComplete="off"
            value={account}
            onChange={({ target }) => setAccount(target.value)}
          />
        </FormField>
      )}
      <FormField
        label={t('Token')}
        hint={
          isStored
            ? t('Stored. Enter another one only to change it.')
            : service === 'slack'
              ? t('A bot token that may write messages (chat:write).')
              : t('It has to be allowed to create issues.')
        }
      >
        <Input
          type="password"
          dir="ltr"
          maxLength={2000}
          autoComplete="new-password"
          value={token}
          onChange={({ target }) => setToken(target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
