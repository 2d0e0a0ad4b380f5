import '#client/ui/kit/Field.css'
import './Signals.css'
import { type ReactNode, useEffect } from 'react'
import { getChatMessageInfo } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import type { MessageInfo } from '#client/chat/message/openMessageInfo.ts'
import { useReceipts, useSignals } from '#client/chat/signals/useSignals.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { reactionDetailEntries } from '#common/chat/reactions.ts'
import type { RecordOf } from '#common/core/records.ts'

type People = MessageInfo['people']

const exactly = {
  year: 'numeric',
  month: 'short',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
  fractionalSecondDigits: 3,
} as const

export default function MessageInfoDialog({ message, people, onClose }: MessageInfo & { onClose: () => void }) {
  const t = useText()
  const { user } = useAuth()
  const { record = message } = useRecord('ChatMessage', message.id)
  const reactions = reactionDetailEntries(record ?? message)
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="message-info">
        <DialogHeader>
          <DialogTitle>{t('Message info')}</DialogTitle>
          <DialogDescription className="sr-only">
            {t('Message sending, delivery, seen, and reaction details')}
          </DialogDescription>
        </DialogHeader>
        <Section title={t('Sent')}>
          <Person email={message.sender_id} people={people} at={message.created_date} />
        </Section>
        {message.sender_id === user?.email && <Recipients message={message} people={people} />}
        <Section title={t('Reactions')} none={t('No reactions yet.')}>
          {reactions.map(({ id, emoji, email, reactedAt }) => (
            <Person key={id} email={email} people={people} at={reactedAt} mark={emoji} />
          ))}
        </Section>
      </DialogContent>
    </Dialog>
  )
}

/** Who has seen it and who has not, as it changes. */
function Recipients({ message, people }: { message: RecordOf<'ChatMessage'>; people: People }) {
  const t = useText()
  const { id, channel_id, workspace_id, parent_message_id } = message
  const receipts = useReceipts(useSignals({ id: channel_id, workspace_id }, parent_message_id ?? ''))
  const { answer, error, reload, refresh } = useAnswer(() => getChatMessageInfo({ messageId: id, __fresh: true }))
  useEffect(refresh, [refresh, receipts])
  // That something has arrived, and is not seen, nobody tells at once.
  useEffect(() => {
    const timer = setInterval(() => document.hidden || refresh(), 30_000)
    return () => clearInterval(timer)
  }, [refresh])
  const recipients = answer?.recipients ?? []
  const seen = recipients.filter(({ seenAt, seenBy }) => seenAt ?? seenBy)
  const delivered = recipients.filter(each => each.deliveredAt ?? each.deliveredBy ?? seen.includes(each))
  return (
    <>
      {!!error && (
        <Notice
          tone="danger"
          action={
            <Button size="sm" onClick={reload}>
              {t('Retry')}
            </Button>
          }
        >
          {t('Could not load message info.')}
        </Notice>
      )}
      {!answer && !error && <output className="text-muted">{t('Loading message info…')}</output>}
      {answer && (
        <Section title={t('Seen by')} none={t('No one has seen this message yet.')}>
          {seen.map(({ email, seenAt, seenBy }) => (
            <Person key={email} email={email} people={people} at={seenAt ?? seenBy} isBound={!seenAt} />
          ))}
        </Section>
      )}
      {answer && (
        <Section title={t('Delivered to')} none={t('No recipient has confirmed delivery yet.')}>
          {delivered.map(each => {
            const bound = seen.includes(each) ? undefined : each.deliveredBy
            return (
              <Person
                key={each.email}
                email={each.email}
                people={people}
                at={each.deliveredAt ?? bound}
                isBound={!each.deliveredAt}
              />
            )
          })}
        </Section>
      )}
      {recipients.some(({ seenBy, deliveredBy }) => seenBy ?? deliveredBy) && (
        <p className="text-muted">
          {t(
            'When the exact delivery time is unavailable, a later read only confirms that delivery happened. “By” means the message was already delivered or seen by that time.',
          )}
        </p>
      )}
    </>
  )
}

function Section({ title, none, children }: { title: string; none?: string; children: ReactNode }) {
  const isEmpty = Array.isArray(children) && !children.length
  return (
    <section>
      <h3 className="rd-label">{title}</h3>
      {isEmpty ? <p className="text-muted">{none}</p> : <ul>{children}</ul>}
    </section>
  )
}

interface PersonProps {
  email: string
  people: People
  at?: string
  /** It had happened by then. */
  isBound?: boolean
  mark?: string
}

function Person({ email, people, at, isBound, mark }: PersonProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { name, avatar_url } = people(email)
  const time = formatDate(at, exactly)
  return (
    <li>
      <Face name={name} src={avatar_url} size={28} />
      <bdi className="truncate">{name}</bdi>
      {mark && <span className="reaction-emoji">{mark}</span>}
      {at && <time dateTime={at}>{isBound ? t('By {0}', time) : time}</time>}
    </li>
  )
}
