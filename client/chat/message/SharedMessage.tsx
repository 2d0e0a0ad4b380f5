import { ChatReplyReference } from '#client/chat/message/ChatReplyReference.tsx'
import { openSharedMessage } from '#client/chat/message/openSharedMessage.ts'
import { useStream } from '#client/chat/message/StreamContext.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import type { RecordOf } from '#common/core/records.ts'

interface SharedMessageProps {
  shared: NonNullable<RecordOf<'ChatMessage'>['shared_message']>
  people: ReturnType<typeof usePeople>
}

/** Says that a message was passed on, and leads to where it was written. A reply also shows what it answers there. */
export function SharedMessage({ shared: { id, is_reply }, people }: SharedMessageProps) {
  const { go } = useStream()
  const { record: reply } = useRecord('ChatMessage', is_reply ? id : null)
  const { record: answered } = useRecord('ChatMessage', reply?.reply_to_message_id ?? reply?.parent_message_id)
  return (
    <ChatReplyReference
      kind={is_reply ? 'shared-reply' : 'shared-message'}
      entry={answered}
      name={answered && people(answered.sender_id).name}
      onOpen={() => void openSharedMessage(id, go)}
    />
  )
}
