import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/email/read/copy.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { toDayKey } from '#common/core/days.ts'
import { formatAddressList, type ParsedMail } from '#common/email/read/parsedMail.ts'
import type { MailAddress } from '#common/email/records.ts'

/** More of them stand in the list that opens. */
const MOST_NAMES = 12

function Names({ people }: { people: readonly MailAddress[] }) {
  return (
    <>
      {people.slice(0, MOST_NAMES).map(({ name, address }, index) => (
        <span key={index}>
          {index > 0 && ', '}
          <bdi>{name || address}</bdi>
        </span>
      ))}
      {people.length > MOST_NAMES && ' …'}
    </>
  )
}

/** Who has written a mail, when, and to whom. A press on the names shows all addresses. */
export function MailPeople({ mail, date }: { mail: ParsedMail; date?: string | null }) {
  const t = useText()
  const { formatDate } = useDates()
  const dayLabel = useDayLabel()
  const today = useToday()
  const { from, to, cc, replyTo } = mail
  const [sender] = from
  const name = sender?.name || sender?.address || ''
  const lists = { [t('From')]: from, [t('To')]: to, [t('Cc')]: cc, [t('Reply to')]: replyTo }
  /** An answer goes to somebody else than who seems to have written. */
  const isElsewhere = replyTo.some(({ address }) => !from.some(other => other.address === address))
  return (
    <div className="mail-from">
      <Face name={name} size={32} />
      <details>
        <summary>
          <b>
            <bdi>{name}</bdi>
          </b>{' '}
          {sender?.name && <bdi className="mail-address">{sender.address}</bdi>}
          <small>
            {to.length > 0 && (
              <span>
                {t('To')} <Names people={to} />
              </span>
            )}
            {cc.length > 0 && (
              <span>
                {t('Cc')} <Names people={cc} />
              </span>
            )}
            {isElsewhere && (
              <span>
                {t('Reply to')} <bdi>{replyTo.map(({ address }) => address).join(', ')}</bdi>
              </span>
            )}
          </small>
        </summary>
        <dl>
          {Object.entries(lists).map(
            ([label, people]) =>
              people.length > 0 && (
                <div key={label}>
                  <dt>{label}</dt>
                  <dd dir="auto">{formatAddressList(people)}</dd>
                </div>
              ),
          )}
        </dl>
      </details>
      {date && (
        <time dateTime={date} data-tooltip={formatDate(date, { dateStyle: 'full', timeStyle: 'short' })}>
          {dayLabel(toDayKey(new Date(date)), today)}, {formatDate(date, { timeStyle: 'short' })}
        </time>
      )}
    </div>
  )
}
