import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/email/policies/copy.ts'
import { listForwardingTargets } from '#client/email/policies/data.ts'
import type { PolicyEditorProps } from '#client/email/policies/policyEditor.ts'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { useNowUntil } from '#client/email/shared/useNowUntil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { closeAllDialogs } from '#client/ui/kit/createDialog.ts'
import type { MailForwarding } from '#common/email/policies/records.ts'
import { isForwarding } from '#common/email/policies/vacation.ts'

interface HostedForwardingEditorProps extends PolicyEditorProps {
  forwarding?: MailForwarding | null
}

const withTime = { dateStyle: 'medium', timeStyle: 'short' } as const

/** Sends new mail on to another mailbox of its person. */
export function HostedForwardingEditor({ forwarding, ...props }: HostedForwardingEditorProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [after, setAfter] = useState<string>()
  const [reads, setReads] = useState(0)
  const now = useNowUntil(forwarding?.verifiedUntil)
  const { isActive, onChange, onReview } = props

  const stop = (
    <Button type="button" variant="ghost" onClick={() => onReview('MAILBOX_FORWARD_CLEAR')}>
      {t('Review stopping forwarding')}
    </Button>
  )
  return (
    <section className="mail-policy" aria-label={t('Mail forwarding settings')}>
      <h3>{t('Forward incoming mail')}</h3>
      {forwarding ? (
        <>
          <p>
            {Date.parse(forwarding.verifiedUntil) <= now
              ? t('Destination verification expired. Incoming mail stays here.')
              : isForwarding(forwarding, now)
                ? t('Verified destination:')
                : t('Forwarding has ended. Incoming mail stays here.')}{' '}
            <bdi dir="ltr">{forwarding.address}</bdi>
          </p>
          <p>
            {forwarding.keepCopy ? t('A local copy is kept.') : t('No local copy while forwarding is active.')}{' '}
            {t('Verification ends:')} {formatDate(forwarding.verifiedUntil, withTime)}
          </p>
        </>
      ) : (
        <p>{t('Forwarding is off.')}</p>
      )}
      {isActive ? (
        <ForwardingChoice
          key={`${after} ${reads}`}
          {...props}
          after={after}
          onPage={after => {
            setAfter(after)
            setReads(reads + 1)
            onChange()
          }}
        >
          {stop}
        </ForwardingChoice>
      ) : (
        <footer>{stop}</footer>
      )}
    </section>
  )
}

interface ForwardingChoiceProps extends PolicyEditorProps {
  after?: string
  onPage: (after?: string) => void
  /** Stands beside its button. */
  children: ReactNode
}

function ForwardingChoice(props: ForwardingChoiceProps) {
  const { connectionId, after, onPage, onChange, onReview, children } = props
  const t = useText()
  const { formatDate } = useDates()
  const { answer, error, reload } = useAnswer(() => listForwardingTargets({ connection_id: connectionId, after }))
  const [chosen, setChosen] = useState('')
  const [keepCopy, setKeepCopy] = useState(true)
  const items = answer?.items ?? []
  const first = items.map(({ verifiedUntil }) => verifiedUntil).sort()[0]
  const now = useNowUntil(first)
  const offered = items.filter(({ verifiedUntil }) => Date.parse(verifiedUntil) > now)
  const target = offered.find(({ id }) => id === chosen)
  return (
    <>
      <small>
        {t(
          'Choose a connected mailbox whose address you have verified in Email → Connections. Only current destinations you can access are listed.',
        )}
      </small>
      {!answer && <AccessCheckStatus error={error} reload={reload} />}
      {answer && (
        <fieldset>
          {offered.length ? (
            <ChoiceField
              label={t('Verified forwarding destination')}
              placeholder={t('Choose a verified mailbox')}
              value={target?.id ?? ''}
              onChange={id => {
                setChosen(id)
                onChange()
              }}
              options={offered.map(({ id, address }) => [id, address] as const)}
            />
          ) : (
            <p>{t('No verified destination on this page. Connect and verify an external mailbox, then refresh.')}</p>
          )}
          <div className="mail-policy-pages">
            {answer.nextCursor && (
              <Button type="button" variant="ghost" size="sm" onClick={() => onPage(answer.nextCursor!)}>
                {t('More verified destinations')}
              </Button>
            )}
            {after && (
              <Button type="button" variant="ghost" size="sm" onClick={() => onPage()}>
                {t('First destinations page')}
              </Button>
            )}
            <Button type="button" variant="ghost" size="sm" onClick={() => onPage(after)}>
              {t('Refresh destinations')}
            </Button>
            {!offered.length && (
              <Button asChild variant="ghost" size="sm">
                <Link to="/WorkspaceEmail?section=CONNECTIONS" onClick={closeAllDialogs}>
                  {t('Mailbox connections')}
                </Link>
              </Button>
            )}
          </div>
          <Checkbox
            checked={keepCopy}
            onCheckedChange={keepCopy => {
              setKeepCopy(keepCopy)
              onChange()
            }}
          >
            {t('Keep a copy in this mailbox')}
          </Checkbox>
          {target && (
            <p>
              {t('Forwarding ends when address verification expires:')} {formatDate(target.verifiedUntil, withTime)}
            </p>
          )}
          <small>
            {t(
              'This applies to new incoming mail. After verification expires, mail is delivered here until you verify and review the destination again.',
            )}
          </small>
        </fieldset>
      )}
      <footer>
        <Button
          type="button"
          disabled={!target}
          onClick={() => onReview('MAILBOX_FORWARD_SET', { targetConnectionId: target!.id, keepCopy })}
        >
          {t('Review forwarding')}
        </Button>
        {children}
      </footer>
    </>
  )
}
