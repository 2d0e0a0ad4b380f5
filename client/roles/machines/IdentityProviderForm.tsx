import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/roles/machines/copy.ts'
import { CopyField } from '#client/roles/machines/CopyField.tsx'
import type { Machines } from '#client/roles/machines/useMachines.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaLogin } from '#client/ui/icons/RiridaLogin.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** Where the people of the workspace show who they are. The secret leaves the screen once it is saved. */
export function IdentityProviderForm({ machines }: { machines: Machines }) {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const { provider, running } = machines
  const [form, setForm] = useState({ issuer: '', client_id: '', ...provider, client_secret: '' })
  const isSame = form.issuer === provider?.issuer && form.client_id === provider.client_id
  const isWhole = !!form.issuer.trim() && !!form.client_id.trim() && (!!form.client_secret || isSame)
  const field = (name: keyof typeof form) => ({
    dir: 'ltr',
    value: form[name],
    onChange: (event: { target: { value: string } }) => setForm({ ...form, [name]: event.target.value }),
  })

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (isWhole && (await machines.saveIdentityProvider(form))) setForm({ ...form, client_secret: '' })
  }
  return (
    <SettingsPanel
      icon={RiridaLogin}
      title={t('Identity provider')}
      description={t(
        'Signs in people whose accounts this workspace has made, and who are in no other. It speaks OpenID Connect.',
      )}
    >
      <form onSubmit={event => void save(event)} className="flex flex-col gap-lg">
        <CopyField label={t('Address to return to')} value={`${location.origin}/api/auth/sso/callback`} />
        <FormField label={t('Issuer address')}>
          <Input type="url" {...field('issuer')} />
        </FormField>
        <FormField label={t('Client ID')}>
          <Input autoComplete="off" {...field('client_id')} />
        </FormField>
        <FormField
          label={t('Client secret')}
          hint={provider && isSame ? t('Stored. Enter another one only to change it.') : undefined}
        >
          <Input type="password" autoComplete="new-password" {...field('client_secret')} />
        </FormField>
        <div className="flex flex-wrap gap-sm">
          <Button busy={running === 'idp'} disabled={!isWhole}>
            {t('Save provider')}
          </Button>
          {provider && (
            <Button
              type="button"
              variant="ghost"
              disabled={!!running}
              onClick={async () => (await confirmRemoval(provider.issuer)) && void machines.removeIdentityProvider()}
            >
              {t('Remove')}
            </Button>
          )}
        </div>
      </form>
    </SettingsPanel>
  )
}
