import { type SubmitEvent, useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/roles/machines/copy.ts'
import { CopyField } from '#client/roles/machines/CopyField.tsx'
import { KeyMaker } from '#client/roles/machines/KeyMaker.tsx'
import type { Machines } from '#client/roles/machines/useMachines.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { RiridaCode } from '#client/ui/icons/RiridaCode.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsRow } from '#client/ui/settings/SettingsRow.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { API_KEY_SCOPES, type ApiKeyScope, type MachineKey } from '#common/roles/machineKeys.ts'

const blank = { name: '', scopes: [] as ApiKeyScope[], day: '' }

/** The keys with which programs reach the workspace. */
export function ApiKeys({ workspaceId, machines }: { workspaceId: string; machines: Machines }) {
  const t = useText()
  const { formatDate } = useDates()
  const { confirm } = useAppDialogs()
  const { keys, nextCursor, keyToken, running } = machines
  const [form, setForm] = useState(blank)
  const [today] = useState(() => new Date().toLocaleDateString('sv'))
  const name = form.name.trim()
  const labels: Record<string, string> = {
    'automations:events': t('Events of automations'),
    'crm.accounting:ingest': t('Observations of an accounting system'),
    'crm:read': t('Reading customers and their records'),
    'crm:write': t('Changing customers and their records'),
  }

  async function create(event: SubmitEvent) {
    event.preventDefault()
    if (!name || !form.scopes.length) return
    // The key still works on its last day.
    const expiresAt = form.day ? new Date(`${form.day}T23:59:59`).toISOString() : ''
    if (await machines.createWorkspaceApiKey({ name, scopes: form.scopes, expiresAt })) setForm(blank)
  }
  async function revoke(key: MachineKey) {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Revoke {0}?', key.name),
      description: t('Whatever uses it loses access at once.'),
      confirmLabel: t('Revoke'),
      cancelLabel: t('Cancel'),
    })
    if (isSure) await machines.revokeKey(key.id)
  }

  return (
    <SettingsPanel
      icon={RiridaCode}
      title={t('API keys')}
      description={t('Programs show a key to reach this workspace below {0}.', `/api/workspace-api/v1/${workspaceId}/`)}
    >
      <form onSubmit={event => void create(event)} className="grid gap-lg md:grid-cols-2">
        <FormField label={t('Key name')}>
          <Input
            dir="auto"
            maxLength={200}
            value={form.name}
            onChange={event => setForm({ ...form, name: event.target.value })}
          />
        </FormField>
        <DayField
          label={t('Ends on')}
          hint={t('Without a date it never ends.')}
          min={today}
          value={form.day}
          onChange={day => setForm({ ...form, day })}
        />
        <fieldset className="flex flex-col gap-sm md:col-span-2">
          <legend className="rd-label">{t('What the key opens')}</legend>
          {API_KEY_SCOPES.map(scope => (
            <Checkbox
              key={scope}
              checked={form.scopes.includes(scope)}
              onCheckedChange={isChosen =>
                setForm({
                  ...form,
                  scopes: isChosen ? [...form.scopes, scope] : form.scopes.filter(each => each !== scope),
                })
              }
            >
              {labels[scope]}
            </Checkbox>
          ))}
        </fieldset>
        <div className="md:col-span-2">
          <Button busy={running === 'key'} disabled={!name || !form.scopes.length}>
            {t('Create key')}
          </Button>
        </div>
      </form>
      {keyToken && (
        <div className="mt-lg">
          <CopyField label={t('New key')} value={keyToken} hint={t('Copy this now. It is not shown again.')} />
        </div>
      )}
      <div className="mt-lg">
        {!keys.length && <p className="text-muted">{t('No keys yet')}</p>}
        {keys.map(key => (
          <SettingsRow
            key={key.id}
            icon={RiridaRoles}
            title={<bdi>{key.name}</bdi>}
            actions={
              <Button variant="outline" size="sm" disabled={!!running} onClick={() => void revoke(key)}>
                {t('Revoke')}
              </Button>
            }
          >
            <KeyMaker of={key} />
            <small>
              {joinFacts([
                ...key.scopes.map(scope => labels[scope] ?? scope),
                t('Made by {0} on {1}', key.created_by, formatDate(key.created_date)),
                key.expires_at ? t('ends on {0}', formatDate(key.expires_at)) : '',
                key.last_used_at ? t('last used on {0}', formatDate(key.last_used_at)) : t('never used'),
              ])}
            </small>
          </SettingsRow>
        ))}
        {nextCursor && (
          <Button variant="ghost" busy={running === 'more-keys'} onClick={() => void machines.loadMoreApiKeys()}>
            {t('Load more')}
          </Button>
        )}
      </div>
    </SettingsPanel>
  )
}
