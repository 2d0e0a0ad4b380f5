/*
 * Sets up how texts come in for one panel: the lines, the consent of whoever turns it on and, for
 * providers that are not polled, a signing token and a webhook address. What the user wants is
 * kept in state, while whether receiving can be on is worked out again on each render from the
 * verification, the lines and the token. The checkbox, the consent and the saved value all follow
 * that result. Stored settings fill the form at first and also feed the status at the bottom.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { readReceiving, saveReceiving } from '#client/crm/messaging/panels/data.ts'
import { LineChoice } from '#client/crm/messaging/panels/LineChoice.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

type Settings = RecordOf<'ReceivingSettings'>

interface ReceivingDialogProps {
  panel: RecordOf<'SmsPanel'>
  /** Missing as long as nobody has turned it on. */
  settings?: Settings
  onClose: () => void
}

/** Which lines of an account receive, and in whose name. The token with which Twilio signs lives only as long as this is open. */
export default function ReceivingDialog({ panel, settings, onClose }: ReceivingDialogProps) {
  const t = useText()
  const { id: panel_id, senderLines, provider, verifiedAt, name } = panel
  // Decides between the two ways in: a polled provider needs neither token nor address, the other
  // kind needs both.
  const isPolled = SMS_PROVIDERS[provider].inboundPolling
  // Runs once, on the first render. Stored lines ['2000', '3000'] against sender lines ['3000']
  // leave ['3000'], so a lost line is not sent back on saving. Without settings a single line is
  // chosen at once, while two or more start with none chosen, so that the user has to pick.
  const [lines, setLines] = useState(() => {
    if (settings) return settings.lines.filter(line => senderLines.includes(line)) // the account may have lost some
    return senderLines.length === 1 ? senderLines : []
  })
  const [enabled, setEnabled] = useState(!!settings?.enabled)
  // Starts unticked each time the dialog mounts, even if receiving is already on. Saving with
  // receiving on therefore asks for consent again, whatever else was changed.
  const [runAsMe, setRunAsMe] = useState(false)
  // Holds only what is typed now. Of a stored token the settings tell no more than hasAuthToken,
  // so an empty field means there is nothing to replace.
  const [authToken, setAuthToken] = useState('')
  const request = useRequest('CRM_CONFIGURATION', panel_id)
  // A polled provider has no address to show, so the answer is undefined and no request is made.
  const { answer, error, reload } = useAnswer(async () => (isPolled ? undefined : readReceiving({ panel_id })))
  // Exactly 32 hexadecimal digits in either case, with blanks around them ignored; 31 digits or a
  // letter beyond f fail.
  const isToken = /^[\da-f]{32}$/i.test(authToken.trim())
  // Without polling, the address must have been loaded and there must be a token, either a
  // complete one typed here or one stored before. While the address is loading this is false, so
  // the checkbox starts out disabled.
  const canSign = isPolled || (!!answer?.callbackUrl && (isToken || !!settings?.hasAuthToken))
  const canReceive = !!verifiedAt && lines.length > 0 && canSign
  // The wish and the possibility are kept apart. If the last line is removed while enabled is
  // true, the box shows unticked and false would be saved; choosing a line again brings it back,
  // because enabled itself was not touched.
  const isOn = enabled && canReceive
  // Switching off can be saved without consent, switching on cannot. A token that has been started
  // must be complete in either case, even if receiving is off. An empty field leaves authToken out
  // of the body altogether instead of sending an empty one.
  return (
    <FormDialog
      title={t('Automatic SMS receiving')}
      description={<bdi>{name}</bdi>}
      saveLabel={t('Save receiving')}
      closeLabel={isPolled ? undefined : t('Close and clear token')}
      canSave={(!isOn || runAsMe) && (!authToken || isToken)}
      request={request}
      save={() =>
        request.send(
          saveReceiving,
          {
            panel_id,
            revision: settings?.revision,
            enabled: isOn,
            lines,
            runAsMe,
            ...(authToken && { authToken: authToken.trim() }),
          },
          name,
        )
      }
      onClose={onClose}
    >
      <LineChoice title={t('Incoming lines')} lines={senderLines} value={lines} onChange={setLines} />
      {!verifiedAt && <Notice>{t('Verify this connection before enabling receiving.')}</Notice>}
      {!isPolled && (
        <>
          <FormField
            label={t('Twilio account Auth Token')}
            hint={t(
              'The receiving signature token is separate from the sending API key. A stored token is never shown.',
            )}
            error={authToken && !isToken ? t('An Auth Token has 32 characters (0–9, a–f).') : undefined}
          >
            <Input
              dir="ltr"
              type="password"
              autoComplete="new-password"
              maxLength={32}
              placeholder={settings?.hasAuthToken ? t('Token stored; enter only to replace') : undefined}
              value={authToken}
              onChange={event => setAuthToken(event.target.value)}
            />
          </FormField>
          {answer?.callbackUrl ? (
            <FormField
              label={t('Incoming webhook URL')}
              hint={t(
                'Set this URL as the POST incoming-message webhook on the selected Twilio numbers. This connection currently accepts text SMS without media.',
              )}
            >
              <Textarea
                dir="ltr"
                readOnly
                rows={3}
                value={answer.callbackUrl}
                onFocus={event => event.currentTarget.select()}
              />
            </FormField>
          ) : (
            (answer || !!error) && (
              <Notice onRetry={error ? reload : undefined}>
                {error
                  ? t('The address for Twilio could not be loaded.')
                  : t('The system administrator must configure the API’s canonical HTTPS address.')}
              </Notice>
            )
          )}
        </>
      )}
      <Checkbox checked={isOn} disabled={!canReceive} onCheckedChange={setEnabled}>
        {t('Enable automatic receiving')}
      </Checkbox>
      {isOn && (
        <Checkbox checked={runAsMe} onCheckedChange={setRunAsMe}>
          {t('Authorize receiving using my current permissions.')}
        </Checkbox>
      )}
      <p className="text-muted">
        {t(
          'This does not turn on sending. Messages that belong to no record yet wait in “Incoming messages”. Receiving pauses when whoever has turned it on loses access, until somebody turns it on again.',
        )}
      </p>
      {isPolled && (
        <p className="text-muted">
          {t(
            'Farapayamak is checked approximately every minute. Its inbox pages can shift; review connection status and older pages, especially for large or busy inboxes.',
          )}
        </p>
      )}
      {settings && <IntakeStatus settings={settings} isPolled={isPolled} />}
    </FormDialog>
  )
}

/**
 * Shows how the intake has gone so far. It reads the stored settings, so edits in the dialog above
 * change nothing here until they are saved and come back as new settings.
 */
function IntakeStatus({ settings, isPolled }: { settings: Settings; isPolled: boolean }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { lastSuccessAt, imported, lastErrorCode, reviewRequired } = settings
  // Keyed by lastErrorCode, so a new code needs an entry here, or its notice would be empty. The
  // sentences for REFUSED and PRINCIPAL_LOST_ACCESS also stand on the panel's card and share their
  // translations with it.
  const problems = {
    REFUSED: t('The provider does not let us in any more. Enter what opens the account again.'),
    UNAVAILABLE: t('The provider does not answer at the moment. We go on trying.'),
    PRINCIPAL_LOST_ACCESS: t(
      'Receiving has paused: whoever turned it on no longer looks after the panels. Turn it on again.',
    ),
  }
  // Before the first success a sentence takes the place of the time. A request for review is shown
  // only for polled providers, as its advice is about older inbox pages.
  return (
    <div className="grid gap-xs">
      <p>
        {lastSuccessAt ? (
          <>
            {t('Last successful intake')}: <CrmTime value={lastSuccessAt} />
          </>
        ) : (
          t('No successful intake recorded yet.')
        )}
      </p>
      <p>
        {t('Total messages imported')}: {decimal(String(imported))}
      </p>
      {lastErrorCode && <Notice>{problems[lastErrorCode]}</Notice>}
      {isPolled && reviewRequired && (
        <Notice>
          {t('Manager review is required. Check older inbox pages and the receiving principal’s access.')}
        </Notice>
      )}
    </div>
  )
}
