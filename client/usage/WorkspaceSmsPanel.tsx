/*
 * Chooses what sends the workspace's text messages: the platform's panel, an own panel with one of
 * its sender lines, or nothing. The outer component reads the panels; `Controls` keeps the choices
 * and credentials being entered. Verifying credentials, using an own panel and leaving it all go
 * through one `save`, whose answer replaces the one that was read. When that changes a panel's
 * revision, `Controls` is mounted afresh and starts from the new answer.
 */
import { type SubmitEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useText } from '#client/usage/copy.ts'
import { workspaceSms } from '#client/usage/data.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { SMS_PROVIDER_IDS, SMS_PROVIDERS, type SmsCredentials, type SmsProviderId } from '#common/usage/smsPanels.ts'
import type { WorkspaceSms, WorkspaceSmsChange } from '#common/usage/workspaceSms.ts'

/** Which account sends the workspace's text messages. */
export function WorkspaceSmsPanel({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  // The function closes over the workspace, and `Integrations` gives this panel the workspace's id
  // as its key, so another workspace starts with a new state instead of the former answer.
  const { answer, error, isLoading, reload, show } = useAnswer(() => workspaceSms.get(workspaceId))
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
        <Controls
          key={answer.panels.map(({ record_revision }) => record_revision).join()}
          sms={answer}
          workspaceId={workspaceId}
          onSaved={answer => show({ answer })}
        />
      )}
    </SettingsPanel>
  )
}

/**
 * `onSaved` takes the whole new state, not only the panel that changed. It becomes the next `sms`,
 * and its joined revisions are the key of `Controls`: going from "3,7" to "4,7" throws away all
 * the state below.
 */
interface ControlsProps {
  sms: WorkspaceSms
  workspaceId: string
  onSaved: (sms: WorkspaceSms) => void
}

/** What was typed to connect an account is sent once, and leaves the screen whatever becomes of it. */
function Controls({ sms: { panels, hasPlatform }, workspaceId, onSaved }: ControlsProps) {
  const t = useText()
  // A panel is in use when it has a notice line. If none has one, messages go through the
  // platform's panel or, without that, are not sent.
  const active = panels.find(({ noticeLine }) => noticeLine)
  // Starts with the panel in use, otherwise with the first. The empty string stands for having
  // none: it finds no panel below, and the choice of a line is left out.
  const [panelId, setPanelId] = useState((active ?? panels[0])?.id ?? '')
  const panel = panels.find(({ id }) => id === panelId)
  // The line being chosen, which is not in use until it is saved. It starts as that of the active
  // panel, so "Use this panel" is disabled until another line is picked.
  const [senderLine, setSenderLine] = useState(active?.noticeLine ?? '')
  // Starts with the provider of the panel shown, so that its credentials can be replaced right
  // away. It is a separate choice afterwards: picking another panel does not change it.
  const [provider, setProvider] = useState<SmsProviderId>(panel?.provider ?? 'FARAPAYAMAK')
  const [credentials, setCredentials] = useState<SmsCredentials>({})
  const [running, setRunning] = useState<'verify' | 'own' | 'platform' | ''>('')
  const [problem, setProblem] = useState<unknown>()
  const { fields } = SMS_PROVIDERS[provider]
  // True as soon as one field of the chosen provider holds text. While all are empty the button is
  // disabled and `verify` sends nothing.
  const isTyped = fields.some(field => credentials[field])
  // The `Record` type makes the compiler ask for a label whenever `SmsCredentials` gains a field.
  const labels: Record<keyof SmsCredentials, string> = {
    username: t('Username'),
    apiKey: t('API password'),
    accountSid: 'Account SID',
    apiKeySid: 'API Key SID',
    apiKeySecret: 'API Key Secret',
  }

  // `what` says which button shows as busy, `change` what is sent: a provider with credentials, a
  // panel with its revision and line, or an empty object to leave the own panel. One runs at a
  // time.
  async function save(what: Exclude<typeof running, ''>, change: WorkspaceSmsChange) {
    if (running) return
    setRunning(what)
    setProblem(undefined)
    try {
      // Hands the answer up before the state below is cleared. If its revisions differ, this
      // instance is replaced and the two last calls have nothing left to do.
      onSaved(await workspaceSms.save(workspaceId, change))
    } catch (error) {
      setProblem(error)
    }
    // Runs after a failure too, so secrets do not stay in the fields and have to be typed again
    // for another try. This holds for every kind of save, also one that did not send them.
    setCredentials({})
    setRunning('')
  }
  function verify(event: SubmitEvent) {
    // Keeps the browser from submitting the form itself, which would load a page and lose the
    // state.
    event.preventDefault()
    if (isTyped) void save('verify', { provider, credentials })
  }

  // A panel that was refused still counts as active for the buttons, so it can be left, but the
  // status line does not call it active and goes on to the platform's text or the one about no
  // messages.
  return (
    <div className="flex flex-col gap-lg">
      <ErrorNotice error={problem} />
      {active?.last_error === 'REFUSED' && (
        <Notice>{t('Your panel does not let us in any more. Enter its credentials again.')}</Notice>
      )}
      <output>
        {active && active.last_error !== 'REFUSED'
          ? t('Your verified panel is active.')
          : hasPlatform
            ? t('Using the platform panel.')
            : t('No text messages are sent until you choose a panel of your own.')}
      </output>
      {panel && (
        <div className="flex flex-wrap items-end gap-sm">
          {panels.length > 1 && (
            <ChoiceField
              label={t('Panel')}
              value={panelId}
              onChange={next => {
                setPanelId(next)
                // Sender lines belong to a panel, so the former choice cannot stay: it would be
                // sent with the id of the new panel. One without a notice line gives an empty
                // string, which shows the placeholder and disables "Use this panel".
                setSenderLine(panels.find(({ id }) => id === next)?.noticeLine ?? '')
              }}
              options={panels.map(({ id, name, accountName }) => [id, joinFacts([name, accountName])] as const)}
            />
          )}
          <FormField label={t('Sender line')} className="min-w-[200px]">
            <Select value={senderLine} disabled={!!running} onValueChange={setSenderLine}>
              <SelectTrigger>
                <SelectValue placeholder={t('Choose sender line')} />
              </SelectTrigger>
              <SelectContent>
                {panel.senderLines.map(line => (
                  <SelectItem key={line} value={line}>
                    <span dir="ltr">{line}</span>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </FormField>
          <Button
            busy={running === 'own'}
            disabled={!!running || !senderLine || panel.noticeLine === senderLine}
            onClick={() => void save('own', { panel_id: panel.id, revision: panel.record_revision, senderLine })}
          >
            {t('Use this panel')}
          </Button>
          {(hasPlatform || active) && (
            <Button
              variant="outline"
              busy={running === 'platform'}
              disabled={!!running || !active}
              onClick={() => void save('platform', {})}
            >
              {hasPlatform ? t('Use platform panel') : t('Send no text messages')}
            </Button>
          )}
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
                setProvider(next as SmsProviderId)
                // Providers ask for different fields, and `verify` sends the whole object. Without
                // this, what was typed for the former provider would go along unseen.
                setCredentials({})
              }}
            >
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {SMS_PROVIDER_IDS.map(id => (
                  <SelectItem key={id} value={id}>
                    {SMS_PROVIDERS[id].name}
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
            <Button variant={panel ? 'outline' : undefined} busy={running === 'verify'} disabled={!isTyped}>
              {t('Verify connection')}
            </Button>
          </div>
        </fieldset>
      </form>
    </div>
  )
}
