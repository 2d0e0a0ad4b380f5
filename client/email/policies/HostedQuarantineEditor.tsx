import { useEffect, useEffectEvent, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/policies/copy.ts'
import { listQuarantine } from '#client/email/policies/data.ts'
import type { PolicyEditorProps } from '#client/email/policies/policyEditor.ts'
import { quarantineActionLabel } from '#client/email/policies/quarantineActionLabel.ts'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { useNowUntil } from '#client/email/shared/useNowUntil.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { locales } from '#common/core/text/numbers.ts'
import type { QuarantinePage, WaitingMail } from '#common/email/policies/functions.ts'
import type { QuarantineAction } from '#common/email/policies/records.ts'

/** So long a list can be acted on: somebody else may have decided since. */
const CURRENT_MS = 120_000

/** Mails that did not get into a mailbox, and what becomes of them. */
export function HostedQuarantineEditor(props: PolicyEditorProps) {
  const t = useText()
  const { onChange } = props
  const [after, setAfter] = useState<string>()
  const [reads, setReads] = useState(0)
  function openPage(after?: string) {
    setAfter(after)
    setReads(reads + 1)
    onChange()
  }
  return (
    <section className="mail-policy" aria-label={t('Quarantined messages')}>
      <h3>{t('Quarantined messages')}</h3>
      <small>
        {t('Review sender and subject before choosing an action. Message content stays on the mail server.')}
      </small>
      <QuarantineList key={`${after} ${reads}`} {...props} after={after} onPage={openPage} />
      <footer>
        <Button type="button" variant="secondary" onClick={() => openPage(after)}>
          {t('Refresh quarantine')}
        </Button>
      </footer>
    </section>
  )
}

interface QuarantineListProps extends PolicyEditorProps {
  after?: string
  onPage: (after?: string) => void
}

function QuarantineList({ after, onPage, ...props }: QuarantineListProps) {
  const { answer, error, reload } = useAnswer(() => listQuarantine({ connection_id: props.connectionId, after }))
  return answer ? (
    <QuarantineChoice {...props} page={answer} isFirst={!after} onPage={onPage} />
  ) : (
    <AccessCheckStatus error={error} reload={reload} />
  )
}

interface QuarantineChoiceProps extends PolicyEditorProps {
  page: QuarantinePage
  isFirst: boolean
  onPage: (after?: string) => void
}

function QuarantineChoice({ page, isFirst, onPage, onChange, onReview }: QuarantineChoiceProps) {
  const t = useText()
  const { observedAt, items, nextCursor } = page
  const [chosen, setChosen] = useState('')
  const end = Date.parse(observedAt) + CURRENT_MS
  const isCurrent = end > useNowUntil(new Date(end).toISOString())
  const tell = useEffectEvent(onChange)
  useEffect(() => {
    if (!isCurrent) tell()
  }, [isCurrent])
  if (!isCurrent) return <Notice>{t('This list has expired. Refresh before reviewing a message.')}</Notice>

  const mail = items.find(({ id }) => id === chosen)
  return (
    <>
      {items.length ? (
        <ChoiceField
          label={t('Choose a quarantined message')}
          placeholder={t('Choose a message')}
          value={chosen}
          onChange={id => {
            setChosen(id)
            onChange()
          }}
          options={items.map(({ id, subject, sender }) => [id, `${subject || t('(No subject)')} · ${sender}`] as const)}
        />
      ) : (
        <p>{t('No quarantined messages on this page.')}</p>
      )}
      {mail && <QuarantinedMail key={mail.id} mail={mail} onReview={onReview} />}
      {(nextCursor || !isFirst) && (
        <div className="mail-policy-pages">
          {nextCursor && (
            <Button type="button" variant="ghost" onClick={() => onPage(nextCursor)}>
              {t('More quarantined messages')}
            </Button>
          )}
          {!isFirst && (
            <Button type="button" variant="ghost" onClick={() => onPage()}>
              {t('First quarantine page')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}

interface QuarantinedMailProps extends Pick<PolicyEditorProps, 'onReview'> {
  mail: WaitingMail
}

function QuarantinedMail({ mail, onReview }: QuarantinedMailProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { id, hash, subject, sender, createdAt, bytes, restricted, reason } = mail
  const actions = Object.entries(mail.actions) as [QuarantineAction, string][]
  return (
    <article className="mail-policy-item">
      <b>
        <bdi>{subject || t('(No subject)')}</bdi>
      </b>
      <bdi dir="ltr">{sender}</bdi>
      <small>
        {formatDate(createdAt, { dateStyle: 'medium', timeStyle: 'short' })} ·{' '}
        {t('{0} bytes', BigInt(bytes).toLocaleString(locales[language]))}
      </small>
      <p>{reason === 'FORGED' ? t('Somebody else may have written it in this name.') : t('It looks like spam.')}</p>
      {restricted && (
        <Notice>
          {t(
            'This message cannot be released or used for training because its safety or format is unverified. You can discard it.',
          )}
        </Notice>
      )}
      {actions.some(([, state]) => state === 'ORIGINAL_EXISTS') && (
        <p>{t('An action already has an original record. Check its status in the history below.')}</p>
      )}
      <div className="mail-policy-pages">
        {actions.map(([action, state]) => (
          <Button
            key={action}
            type="button"
            variant={action === 'QUARANTINE_RELEASE' ? undefined : 'secondary'}
            disabled={state !== 'AVAILABLE'}
            onClick={() => onReview(action, { quarantineId: id, quarantineHash: hash })}
          >
            {quarantineActionLabel(action, language)}
          </Button>
        ))}
      </div>
    </article>
  )
}
