/*
 * Asks for the reports on one outgoing mail and lists them in the order of the answer. Each has a
 * button that passes the id of the received mail behind it to `onRead`, so the reader can look at
 * the source. As the reports come from received mails, the answer is tied to RetrievedMessage.
 */
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/email/outgoing/copy.ts'
import { readDeliveryFacts } from '#client/email/outgoing/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { DeliveryReport } from '#common/email/records.ts'

interface DeliveryFactsListProps {
  outgoingId: string
  /** Opens the received mail that says so. */
  onRead: (messageId: string) => void
}

/** What has come back for a mail: that it did not arrive, or that somebody is away. */
export function DeliveryFactsList({ outgoingId, onRead }: DeliveryFactsListProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { answer, error, reload } = useAnswer(
    () => readDeliveryFacts({ outgoing_id: outgoingId }),
    ({ entity }) => entity === 'RetrievedMessage',
    outgoingId,
  )
  // Typed over all actions of a report, so a new one does not compile until it has a label here.
  const labels: Record<DeliveryReport['action'], string> = {
    delivered: t('Delivery reported'),
    failed: t('Bounce reported'),
    delayed: t('Delivery delay reported'),
    relayed: t('Relay reported; final delivery unknown'),
    expanded: t('List expansion reported; final delivery unknown'),
    'auto-reply': t('Automatic reply observed'),
    unknown: t('Unclassified report'),
  }
  // Covers loading as well as failure: until there is an answer, `error` may or may not be set.
  // Once there is one, `error` no longer matters here.
  if (!answer) return <ErrorNotice error={error} onRetry={reload} />
  // No reports means no section at all, not a heading over an empty list.
  if (!answer.items.length) return null
  // Address and status run from left to right in any language of the page. Rows are keyed by their
  // position, which suits them as they hold no state of their own.
  return (
    <section className="mail-reports" aria-label={t('Delivery and automatic replies')}>
      <h3>{t('Delivery and automatic replies')}</h3>
      <p className="text-muted">
        {t(
          'These reports come from original received emails. They may be forged and do not guarantee delivery. Automatic replies do not count as a human response.',
        )}
      </p>
      <ul>
        {answer.items.map(({ sourceId, action, address, status, createdAt }, index) => (
          <li key={index}>
            <div>
              <b>{labels[action]}</b>
              <small>
                <bdi dir="ltr">{joinFacts([address, status])}</bdi>{' '}
                {formatDate(createdAt, { dateStyle: 'medium', timeStyle: 'short' })}
              </small>
            </div>
            <Button variant="link" onClick={() => onRead(sourceId)}>
              {t('Read original report')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
