import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/email/policies/copy.ts'
import type { VacationReply } from '#common/email/policies/records.ts'

/** An automatic reply as those get it who write meanwhile. */
export function VacationReplySummary({ vacation }: { vacation: VacationReply }) {
  const t = useText()
  const { formatDate } = useDates()
  const time = (instant: string) => formatDate(instant, { dateStyle: 'medium', timeStyle: 'short' })
  const { from, until, subject, text, contactsOnly, contactEmails } = vacation
  return (
    <div className="mail-policy">
      <p>
        {t('Replies start:')} {time(from)} · {t('Replies end:')} {time(until)}
      </p>
      {contactsOnly && (
        <p>
          {t('Only these selected contacts receive replies:')} <bdi dir="ltr">{contactEmails.join(', ')}</bdi>
        </p>
      )}
      <blockquote dir="auto">
        <b>{subject}</b>
        <p>{text}</p>
      </blockquote>
      <small>
        {t(
          'The mail server replies at most once to each sender within four days. Mailing lists, automated messages and marked spam are excluded. Incoming mail follows your existing forwarding settings.',
        )}
      </small>
    </div>
  )
}
