import { type SubmitEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/calls/copy.ts'
import type { MediaRoom, MediaRoomState } from '#client/calls/room/createMediaRoom.ts'
import { LinkedText } from '#client/chat/shared/message/LinkedText.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LONGEST_CALL_MESSAGE } from '#common/calls/signals.ts'

interface ChatPanelProps {
  room: MediaRoom
  messages: MediaRoomState['messages']
  /** The person at this device. */
  me?: string
  nameOf: (id: string) => string
  onClose: () => void
}

/** What people write to each other in the call, for those too who may open nothing else. */
export default function ChatPanel({ room, messages, me, nameOf, onClose }: ChatPanelProps) {
  const t = useText()
  const { formatDate } = useDates()
  const [text, setText] = useState('')
  const [isSending, setIsSending] = useState(false)
  const log = useRef<HTMLUListElement>(null)
  const last = messages.at(-1)?.id
  useEffect(() => {
    log.current?.scrollTo(0, log.current.scrollHeight)
  }, [last])

  async function send(event: SubmitEvent) {
    event.preventDefault()
    if (!text.trim() || isSending) return
    setIsSending(true)
    const hasWorked = await attempt(() => room.say(text), { failed: t('Message could not be sent. Try again.') })
    setIsSending(false)
    if (hasWorked) setText(now => (now === text ? '' : now))
  }
  return (
    <aside className="call-people" aria-label={t('Meeting chat')}>
      <header>
        <h3>{t('Meeting chat')}</h3>
        <RiridaIconButton label={t('Close chat')} onClick={onClose}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      {!messages.length && <p>{t('No messages yet.')}</p>}
      <ul ref={log} role="log" className="call-messages">
        {messages.map(({ id, user_email, created_date, text }) => (
          <li key={id} data-own={user_email === me}>
            <small>
              <bdi>{user_email === me ? t('You') : nameOf(user_email)}</bdi>{' '}
              <time dateTime={created_date}>{formatDate(created_date, { timeStyle: 'short' })}</time>
            </small>
            <p dir="auto">
              <LinkedText text={text} />
            </p>
          </li>
        ))}
      </ul>
      <form onSubmit={event => void send(event)}>
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever opens it wants to write
          autoFocus
          aria-label={t('Message')}
          placeholder={t('Write a message…')}
          maxLength={LONGEST_CALL_MESSAGE}
          value={text}
          onChange={event => setText(event.target.value)}
        />
        <RiridaIconButton type="submit" label={t('Send message')} disabled={!text.trim() || isSending}>
          <RiridaSend size={18} />
        </RiridaIconButton>
      </form>
    </aside>
  )
}
