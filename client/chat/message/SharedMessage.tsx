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
export function SharedMessage({ shared, people }: SharedMessageProps) {
  const { id, is_reply, workspace_id } = shared
  const { go } = useStream()
  const there = { workspaceId: workspace_id ?? undefined }
  const { record: reply } = useRecord('ChatMessage', is_reply ? id : null, there)
  const { record: answered } = useRecord('ChatMessage', reply?.reply_to_message_id ?? reply?.parent_message_id, there)
  return (
    <ChatReplyReference
      kind={is_reply ? 'shared-reply' : 'shared-message'}
      entry={answered}
      name={answered && people(answered.sender_id).name}
      onOpen={() => void openSharedMessage(shared, go)}
    />
  )
}
