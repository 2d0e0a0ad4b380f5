import { type SubmitEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/usage/copy.ts'
import { workspaceSms } from '#client/usage/data.ts'
import type { WorkspaceSms } from '#common/usage/workspaceSms.ts'

/** Which account sends the workspace's text messages. */
export function WorkspaceSmsPanel({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { answer, error, isLoading, reload, show } = useAnswer(() => workspaceSms.get(workspaceId))
  if (answer && !answer.providers.length) return null // this server sends none
  return (
    <SettingsPanel
      icon={RiridaPlainChat}
      aria-label={t('Workspace SMS panel')}
      title={t('Workspace SMS panel')}
      description={t(
        'Use the platform panel, or connect your own paid panel for workspace notifications. The same monthly allowance applies. Verification only reads available sender lines; it sends no SMS.',
      )}
    >
      {!!error && !answer && (
        <Notice
          tone="danger"
          action={
            <Button variant="outline" onClick={reload}>
              {t('Retry')}
            </Button>
          }
        >
          {localizeUiError(error)}
        </Notice>
      )}
      {!answer && isLoading && <output>{t('Loading…')}</output>}
      {answer && (
        <Controls key={answer.revision} panel={answer} workspaceId={workspaceId} onSaved={answer => show({ answer })} />
      )}
    </SettingsPanel>
  )
}

interface ControlsProps {
  panel: WorkspaceSms
  workspaceId: string
  onSaved: (panel: WorkspaceSms) => void
}

/** What was typed to connect an account is sent once, and leaves the screen whatever becomes of it. */
function Controls({ panel, workspaceId, onSaved }: ControlsProps) {
  const t = useText()
  const { enabled, revision, providers, verifiedAt, senderLines } = panel
  const [provider, setProvider] = useState(panel.provider)
  const [senderLine, setSenderLine] = useState(panel.senderLine)
  const [credentials, setCredentials] = useState<Record<string, string>>({})
  const [running, setRunning] = useState<'verify' | 'own' | 'platform' | ''>('')
  const [problem, setProblem] = useState<unknown>()
  const fields = providers.find(({ id }) => id === provider)?.fields ?? []
  const isTyped = fields.some(field => credentials[field])
  const labels: Record<string, string> = {
    username: t('Username'),
    apiKey: t('API password'),
    accountSid: 'Account SID',
    apiKeySid: 'API Key SID',
    apiKeySecret: 'API Key Secret',
  }

  async function save(what: Exclude<typeof running, ''>) {
    if (running) return
    setRunning(what)
    setProblem(undefined)
    const isNew = what === 'verify'
    try {
      const change = { revision, senderLine, enabled: what === 'own', provider: isNew ? provider : panel.provider }
      onSaved(await workspaceSms.save(workspaceId, isNew ? { ...change, credentials } : change))
    } catch (error) {
      setProblem(error)
    }
    setCredentials({})
    setRunning('')
  }
  function verify(event: SubmitEvent) {
    event.preventDefault()
    if (isTyped) void save('verify')
  }

  return (
    <div className="flex flex-col gap-lg">
      <ErrorNotice error={problem} />
      <output>{enabled ? t('Your verified panel is active.') : t('Using the platform panel.')}</output>
      {verifiedAt && (
        <div className="flex flex-wrap items-end gap-sm">
          <FormField label={t('Sender line')} className="min-w-[200px]">
            <Select value={senderLine} disabled={!!running} onValueChange={setSenderLine}>
              <SelectTrigger>
                <SelectValue placeholder={t('Choose sender line')} />
              </SelectTrigger>
              <SelectContent>
                {senderLines.map(line => (
                  <SelectItem key={line} value={line}>
                    <span dir="ltr">{line}</span>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </FormField>
          <Button
            busy={running === 'own'}
            disabled={
              !!running || !senderLine || provider !== panel.provider || (enabled && senderLine === panel.senderLine)
            }
            onClick={() => void save('own')}
          >
            {t('Use this panel')}
          </Button>
          <Button
            variant="outline"
            busy={running === 'platform'}
            disabled={!!running || !enabled}
            onClick={() => void save('platform')}
          >
            {t('Use platform panel')}
          </Button>
        </div>
      )}
      <form onSubmit={verify}>
        <fieldset disabled={!!running} className="flex flex-col gap-lg">
          <legend className="mb-md type-h3">{t('Connect or replace credentials')}</legend>
          <FormField label={t('SMS provider')}>
            <Select
              value={provider}
              disabled={!!running}
              onValueChange={next => {
                setProvider(next)
                setCredentials({})
              }}
            >
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {providers.map(({ id, name }) => (
                  <SelectItem key={id} value={id}>
                    {name}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </FormField>
          {fields.map(field => (
            <FormField key={field} label={labels[field]}>
              <Input
                dir="ltr"
                type={['apiKey', 'apiKeySecret'].includes(field) ? 'password' : 'text'}
                autoComplete={['apiKey', 'apiKeySecret'].includes(field) ? 'new-password' : 'off'}
                value={credentials[field] ?? ''}
                onChange={event => setCredentials({ ...credentials, [field]: event.target.value })}
              />
            </FormField>
          ))}
          <div>
            <Button variant={verifiedAt ? 'outline' : undefined} busy={running === 'verify'} disabled={!isTyped}>
              {t('Verify connection')}
            </Button>
          </div>
        </fieldset>
      </form>
    </div>
  )
}
