import { useState } from 'react'
import { useClock } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/email/read/copy.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { formatAddressList, type ParsedMail } from '#common/email/read/parsedMail.ts'
import type { MailAddress } from '#common/email/records.ts'

/** More of them stand in the list that opens. */
const MOST_NAMES = 12

function Names({ people }: { people: readonly MailAddress[] }) {
  const t = useText()
  return (
    <>
      {people.slice(0, MOST_NAMES).map(({ name, address }, index) => (
        <span key={index}>
          {index > 0 && t(', ')}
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
  const { formatDate, dayOf } = useDates()
  const today = useClock(() => dayOf(Date.now()))
  const dayLabel = useDayLabel()
  const [isOpen, setIsOpen] = useState(false)
  const { from, to, cc, replyTo } = mail
  const [sender] = from
  const name = sender?.name || sender?.address || ''
  /** An answer goes to somebody else than who seems to have written. */
  const elsewhere = replyTo.filter(({ address }) => !from.some(other => other.address === address))
  const short = { [t('To')]: to, [t('Cc')]: cc, [t('Reply to')]: elsewhere.map(each => ({ ...each, name: '' })) }
  const all = { [t('From')]: from, [t('To')]: to, [t('Cc')]: cc, [t('Reply to')]: replyTo }
  return (
    <div className="mail-from">
      <Face name={name} size={32} aria-hidden />
      <div className="mail-people">
        <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          <b>
            <bdi>{name}</bdi>
          </b>{' '}
          {sender?.name && <bdi className="mail-sender">{sender.address}</bdi>}
          {!isOpen &&
            Object.entries(short).map(
              ([label, people]) =>
                people.length > 0 && (
                  <small key={label}>
                    {label} <Names people={people} />
                  </small>
                ),
            )}
        </button>
        {isOpen && (
          <dl>
            {Object.entries(all).map(
              ([label, people]) =>
                people.length > 0 && (
                  <div key={label}>
                    <dt>{label}</dt>
                    <dd dir="auto">{formatAddressList(people)}</dd>
                  </div>
                ),
            )}
          </dl>
        )}
      </div>
      {date && (
        <time dateTime={date} data-tooltip={formatDate(date, { dateStyle: 'full', timeStyle: 'short' })}>
          {t(
            '{0}, {1}',
            dayLabel(dayOf(date), today),
            formatDate(date, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' }),
          )}
        </time>
      )}
    </div>
  )
}
