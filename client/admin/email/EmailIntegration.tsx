/*
 * Edits the one mail server record of a workspace. The loaded record gives the stored values, the
 * form lays the person's edits over them, and the save bar runs the callback given to
 * useSettingsForm. Testing and removing go past the form: both call the server directly, and
 * attempt reports their failures under their own titles.
 */
import { useState } from 'react'
import { saveEmailIntegration, sendTestEmail } from '#client/admin/data.ts'
import { useText } from '#client/admin/email/copy.ts'
import { SaveChanges } from '#client/admin/SaveChanges.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useSettingsForm } from '#client/ui/settings/useSettingsForm.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'

/**
 * Fills the form while no server is connected. The host is empty, so saving is refused until one
 * has been entered.
 */
const nothing = {
  sender_name: 'Ririda',
  sender_address: '',
  smtp_host: '',
  smtp_port: '465',
  smtp_user: '',
  smtp_password: '',
}

/** The mail server through which the workspace writes to its people. Its password leaves the screen once it is saved. */
export default function EmailIntegration() {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  const { workspace } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('WorkspaceEmailConfig', { limit: 1 })
  const [isTesting, setIsTesting] = useState(false)
  // Undefined while the record is loading and when there is none, hence the optional access below.
  const [config] = records
  // A record with any other status is treated like a missing one: the form shows the defaults, and
  // the buttons to test and remove are not drawn.
  const isConnected = config?.status === 'connected'
  const { sender_name, sender_address, smtp_host, smtp_port, smtp_user } = isConnected ? config : nothing
  // The password starts out blank even when one is stored, so whatever is typed there counts as a
  // new one.
  const stored = { sender_name, sender_address, smtp_host, smtp_port, smtp_user, smtp_password: '' }
  const workspace_id = workspace?.id ?? ''
  const form = useSettingsForm(stored, async changes => {
    // Edits are laid over the stored values, so a change of the port alone still sends the host,
    // the user and the sender along. The password is taken out because it needs its own treatment
    // below.
    const { smtp_password, ...rest } = { ...stored, ...changes }
    // Without a server the connection would be removed, for which there is a button.
    if (!rest.smtp_host.trim()) throw new Error(t('Enter the SMTP server.'))
    // A blank password spreads nothing, so its key is absent from the request instead of being
    // sent empty.
    await saveEmailIntegration({ workspace_id, ...rest, ...(smtp_password && { smtp_password }) })
    toast({ title: t('Email integration saved'), description: t('The secure SMTP connection is ready.') })
  })
  const { value, edit } = form
  // Sender name and address are left out on purpose of the comparison: editing them keeps the hint
  // about the stored password, while changing the port from 465 to 587 takes it away.
  const isSame = smtp_host === value.smtp_host && smtp_port === value.smtp_port && smtp_user === value.smtp_user
  // Gives an input its value and its change handler. The port field sets its own onChange after
  // spreading this, and the later one wins, so that only Latin digits get into the form.
  const field = (name: keyof typeof stored) => ({
    value: value[name],
    onChange: ({ target }: { target: { value: string } }) => edit({ [name]: target.value }),
  })

  async function sendWorkspaceTestEmail() {
    setIsTesting(true)
    await attempt(
      async () => {
        // Only the workspace id is sent, so the test uses the stored settings and not what is on
        // the screen. That is why the button is disabled while the form has unsaved changes.
        const { recipient } = await sendTestEmail({ workspace_id })
        toast({
          title: t('Test email sent'),
          description: t('A real SMTP message was accepted for {0}.', recipient),
        })
      },
      { failed: t('Test email was not sent') },
    )
    setIsTesting(false)
  }

  async function remove() {
    // A no ends here, with the unsaved edits still in place.
    if (!(await confirmRemoval(smtp_host))) return
    // Edits made before the removal are dropped, or they would still lie over the emptied record.
    form.undo()
    // An empty host is what asks for the removal. It has to go straight to saveEmailIntegration,
    // because the form's own callback refuses to save without a host.
    await attempt(() => saveEmailIntegration({ workspace_id, ...stored, smtp_host: '', smtp_user: '' }), {
      failed: t('The mail server was not removed'),
    })
  }

  return (
    <SectionState
      label={t('Email Integration')}
      isLoading={isLoading && !config}
      error={!config && error}
      onRetry={reload}
    >
      <SettingsPanel
        icon={RiridaMail}
        title={t('Email Integration')}
        description={t(
          'Notifications about work in this workspace reach people from your own address. Codes and invitations always come from Ririda.',
        )}
        bodyClassName="grid gap-lg md:grid-cols-2"
      >
        {isConnected && config.refused_at ? (
          <Notice className="md:col-span-2">
            {t('This mail server refuses the password. Until you enter another one, notifications come from Ririda.')}
          </Notice>
        ) : (
          <Notice
            tone={isConnected ? 'success' : 'info'}
            icon={isConnected ? CheckGlyph : RiridaMail}
            className="md:col-span-2"
          >
            {isConnected
              ? t('The secure SMTP connection is ready.')
              : t('Until you enter a mail server, they come from Ririda too.')}
          </Notice>
        )}
        <FormField label={t('Sender name')}>
          <Input dir="auto" maxLength={300} {...field('sender_name')} />
        </FormField>
        <FormField label={t('Sender address')}>
          <Input type="email" dir="ltr" maxLength={300} {...field('sender_address')} />
        </FormField>
        <FormField label={t('SMTP server')}>
          <Input dir="ltr" maxLength={300} {...field('smtp_host')} />
        </FormField>
        <FormField label={t('Port')}>
          <Input
            dir="ltr"
            inputMode="numeric"
            maxLength={5}
            {...field('smtp_port')}
            onChange={({ target }) => edit({ smtp_port: toLatinDigits(target.value).replace(/\D/g, '') })}
          />
        </FormField>
        <FormField label={t('User name')}>
          <Input dir="ltr" autoComplete="off" maxLength={300} {...field('smtp_user')} />
        </FormField>
        <FormField
          label={t('Password')}
          hint={isConnected && isSame && smtp_user ? t('Stored. Enter another one only to change it.') : undefined}
        >
          <Input type="password" dir="ltr" autoComplete="new-password" {...field('smtp_password')} />
        </FormField>
        {isConnected && (
          <div className="flex flex-wrap gap-sm md:col-span-2">
            <Button
              type="button"
              variant="outline"
              busy={isTesting}
              disabled={form.isChanged}
              onClick={() => void sendWorkspaceTestEmail()}
            >
              {t('Send test email')}
            </Button>
            <Button type="button" variant="ghost" disabled={form.isSaving} onClick={() => void remove()}>
              {t('Remove mail server')}
            </Button>
          </div>
        )}
      </SettingsPanel>
      <SaveChanges form={form} />
    </SectionState>
  )
}
