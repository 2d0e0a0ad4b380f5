import './Signals.css'
import { type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { getChatMessageInfo } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import type { MessageInfo } from '#client/chat/shared/message/openMessageInfo.ts'
import { useReceipts, useSignals } from '#client/chat/signals/useSignals.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { reactionDetailEntries } from '#common/chat/reactions.ts'
import type { RecordOf } from '#common/core/records.ts'

type People = MessageInfo['people']

export default function MessageInfoDialog({ message, people, onClose }: MessageInfo & { onClose: () => void }) {
  const t = useText()
  const { user } = useAuth()
  const { record = message } = useRecord('ChatMessage', message.id)
  const reactions = reactionDetailEntries(record ?? message)
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="message-info" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Message info')}</DialogTitle>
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
  const [live] = useState(() =>
    createLiveAnswer(
      () => getChatMessageInfo({ messageId: id, __fresh: true }),
      () => false,
    ),
  )
  const { answer, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  useEffect(() => live.reload(), [live, receipts])
  const recipients = answer?.recipients ?? []
  const seen = recipients.filter(({ seenAt, seenBy }) => seenAt ?? seenBy)
  const unseen = recipients.filter(({ seenAt, seenBy }) => !seenAt && !seenBy)
  return (
    <>
      {!!error && (
        <Notice
          tone="danger"
          action={
            <Button size="sm" onClick={live.reload}>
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
      {unseen.length > 0 && (
        <Section title={t('Not seen yet')}>
          {unseen.map(({ email }) => (
            <Person key={email} email={email} people={people} />
          ))}
        </Section>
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
  const time = formatDate(at, { dateStyle: 'medium', timeStyle: 'medium' })
  return (
    <li>
      <Face name={name} src={avatar_url} size={28} />
      <bdi className="truncate">{name}</bdi>
      {mark && <span className="reaction-emoji">{mark}</span>}
      {at && <time dateTime={at}>{isBound ? t('By {0}', time) : time}</time>}
    </li>
  )
}
