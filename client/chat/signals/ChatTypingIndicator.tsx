import './Signals.css'
import { useText } from '#client/chat/copy.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { type Signals, useTyping } from '#client/chat/signals/useSignals.ts'

/** Says who is typing. The line is always there, so that nothing moves when somebody begins. */
export function ChatTypingIndicator({ signals, people }: { signals: Signals; people: ReturnType<typeof usePeople> }) {
  const t = useText()
  const emails = useTyping(signals)
  const [one = '', other = ''] = emails.map(email => people(email).name || email)
  const words =
    emails.length === 0
      ? ''
      : emails.length === 1
        ? t('{0} is typing', one)
        : emails.length === 2
          ? t('{0} and {1} are typing', one, other)
          : emails.length === 3
            ? t('{0}, {1} and 1 other are typing', one, other)
            : t('{0}, {1} and {2} others are typing', one, other, emails.length - 2)
  return (
    <output className="chat-typing" aria-atomic title={words && `${words}…`}>
      <span className="truncate">{words}</span>
      {words && <i aria-hidden className="chat-typing-dots" />}
    </output>
  )
}
