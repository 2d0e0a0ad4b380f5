import { useState } from 'react'
import { useText } from '#client/calls/events/copy.ts'
import { LinkedText } from '#client/chat/shared/message/LinkedText.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface CallChatProps {
  callId: string
  nameOf: (email: string) => string
  /** Tells it from others beside it. */
  title?: string
  /** Whether it is open at first. */
  isShown?: boolean
}

/** What people have written to each other in a call, for those who look for it afterwards. */
export function CallChat({ callId, nameOf, title, isShown = false }: CallChatProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(isShown)
  return (
    <details className="basis-full wrap-anywhere" open={isOpen} onToggle={event => setIsOpen(event.currentTarget.open)}>
      <summary>{title ?? t('Meeting chat')}</summary>
      {isOpen && <Messages callId={callId} nameOf={nameOf} />}
    </details>
  )
}

function Messages({ callId, nameOf }: Pick<CallChatProps, 'callId' | 'nameOf'>) {
  const search = { query: { call_id: callId }, sort: 'created_date', limit: 500 } as const
  const { records, isLoading, error, reload } = useRecords('CallMessage', search, { isWhole: true })
  if (!records.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return records.map(({ id, user_email, text }) => (
    <p key={id} dir="auto">
      <b>{nameOf(user_email)}</b> <LinkedText text={text} />
    </p>
  ))
}
