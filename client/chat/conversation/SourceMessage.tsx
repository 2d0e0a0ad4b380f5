import '#client/chat/conversation/SourceMessage.css'
import { useText } from '#client/chat/lateCopy.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { Bubble } from '#client/chat/shared/stream/Bubble.tsx'
import { Said } from '#client/chat/shared/stream/Said.tsx'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

const MOST_REPLIES = 100

interface SourceMessageProps {
  channel: Conversation
  id: string
}

/** A message with its replies, to be read where nobody can answer it. */
export function SourceMessage({ channel, id }: SourceMessageProps) {
  const t = useText()
  const name = useConversationName()(channel)
  const place = { workspaceId: channel.workspace_id ?? undefined }
  const { record: message } = useRecord('ChatMessage', id, place)
  const { records } = useRecords(
    'ChatMessage',
    { query: { channel_id: channel.id, parent_message_id: id }, sort: 'created_date', limit: MOST_REPLIES },
    place,
  )
  if (!message || message.deleted_at) return null
  const replies = records.filter(({ deleted_at }) => !deleted_at)
  return (
    <section className="source-message" aria-label={t('Original message')}>
      <h3 className="text-muted">
        {t('Original message')} · <bdi>{name}</bdi>
      </h3>
      <ReadMessage message={message} channel={channel} />
      {replies.length > 0 && <h3 className="text-muted">{t('Thread replies ({0})', replies.length)}</h3>}
      {replies.map(reply => (
        <ReadMessage key={reply.id} message={reply} channel={channel} />
      ))}
    </section>
  )
}

function ReadMessage({ message, channel }: { message: RecordOf<'ChatMessage'>; channel: Conversation }) {
  const t = useText()
  const { formatDate } = useDates()
  const people = usePeople(channel)
  const isOwn = useAuth().user?.email === message.sender_id
  const { name, avatar_url } = people(message.sender_id)
  const body = displayMessageBody(message) || message.post_title || ''
  const time = formatDate(message.created_date, { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <Said
      isOwn={isOwn}
      name={name}
      email={message.sender_id}
      workspaceId={message.workspace_id}
      avatarUrl={avatar_url}
      time={time}
      end={isOwn && time}
    >
      {body || message.attachments?.length ? (
        <Bubble said={{ ...message, body_rich: body }} isOwn={isOwn} people={people} />
      ) : (
        <p className="text-muted">{t('This message has no text or attachments.')}</p>
      )}
    </Said>
  )
}
