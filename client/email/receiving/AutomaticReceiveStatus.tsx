import './receiving.css'
import { useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { AutomaticRepliesEntry } from '#client/email/policies/AutomaticRepliesEntry.tsx'
import { useText } from '#client/email/receiving/copy.ts'
import { fetchMail, useReceiveStatus } from '#client/email/receiving/data.ts'
import { AccessCheckStatus } from '#client/email/shared/AccessCheckStatus.tsx'
import { describeEmailError } from '#client/email/shared/describeEmailError.ts'
import { openReceiveSettings } from '#client/email/shared/openReceiveSettings.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import type { ReceiveState } from '#common/email/records.ts'

const labels = {
  DISABLED: 'Automatic receive is off',
  READY: 'Scheduled to receive',
  BUSY: 'A receive attempt is in progress',
  BACKOFF: 'Waiting before another receive attempt',
  PAUSED: 'Automatic receive is paused; explicit review is required',
} as const satisfies Record<ReceiveState, string>

/** How it goes with receiving a mailbox, folder by folder, and what can be done about it. */
export function AutomaticReceiveStatus({ mailboxId }: { mailboxId: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const formatInstant = (instant: string) => {
    const isToday = new Date(instant).toDateString() === new Date().toDateString()
    return formatDate(instant, { timeStyle: 'short', ...(!isToday && { dateStyle: 'medium' }) })
  }
  const { answer, error, reload } = useReceiveStatus(mailboxId)
  const [problem, setProblem] = useState<unknown>()
  if (!answer) return <AccessCheckStatus error={error} reload={reload} />

  const { state, enabled, operatorPaused, code, lastCompletedAt, nextDueAt, canConfigure, canRetrieve, folders } =
    answer
  const isStopped = (state: ReceiveState) => state === 'PAUSED' || state === 'DISABLED'
  const say = (code: EmailErrorCode | null | undefined) => code && <p>{describeEmailError(code, language)}</p>
  return (
    <section className="mail-receiving" aria-label={t('Automatic receiving status')}>
      <h3>{t('Automatic receiving')}</h3>
      <p>
        {operatorPaused && enabled && !isStopped(state) ? t('Automatic receive remains enabled.') : t(labels[state])}
      </p>
      {operatorPaused && (
        <p>
          {t(
            'Ririda has paused background receiving. Your saved settings are unchanged. Reviewing connection access does not lift this service pause.',
          )}
        </p>
      )}
      {say(code)}
      <dl>
        {lastCompletedAt && (
          <div>
            <dt>{t('Last completed receive:')}</dt>
            <dd>{formatInstant(lastCompletedAt)}</dd>
          </div>
        )}
        {nextDueAt && !operatorPaused && (
          <div>
            <dt>{t('Next scheduled attempt:')}</dt>
            <dd>{formatInstant(nextDueAt)}</dd>
          </div>
        )}
        {folders.map(folder => (
          <div key={folder.path}>
            <dt>
              <bdi>{nameOfFolder({ name: folder.path }, language)}</bdi>
            </dt>
            <dd>
              {folder.code
                ? describeEmailError(folder.code, language)
                : folder.left
                  ? t('Older mails to come: {0}', folder.left)
                  : operatorPaused && !isStopped(folder.state)
                    ? t('Receiving is configured.')
                    : t(labels[folder.state])}
            </dd>
          </div>
        ))}
      </dl>
      <small>
        {t('These times describe local receiving attempts. They do not prove server message totals or delivery.')}
      </small>
      {state === 'PAUSED' && (
        <p>{t('Restoring access alone does not resume receiving. An eligible manager must review and resume it.')}</p>
      )}
      <ErrorNotice error={problem} />
      <footer>
        {canRetrieve && (
          <Button
            variant="secondary"
            onClick={() => {
              setProblem(undefined)
              fetchMail({ connection_id: mailboxId }).catch(setProblem)
            }}
          >
            {t('Check for new mail')}
          </Button>
        )}
        {canConfigure && (
          <Button variant="secondary" onClick={() => openReceiveSettings({ mailboxId })}>
            {t('Automatic receive settings')}
          </Button>
        )}
        <AutomaticRepliesEntry mailboxId={mailboxId} />
      </footer>
    </section>
  )
}
