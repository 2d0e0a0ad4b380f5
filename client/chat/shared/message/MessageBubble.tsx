import { useText } from '#client/chat/copy.ts'
import { addChatReaction } from '#client/chat/data.ts'
import { Bubble } from '#client/chat/shared/stream/Bubble.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { taskTitleFromMessage } from '#client/tasks/shared/taskTitleFromMessage.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import type { TextDirection } from '#client/ui/text/textDirection.ts'
import type { RecordOf } from '#common/core/records.ts'

interface MessageBubbleProps {
  message: RecordOf<'ChatMessage'>
  isOwn: boolean
  direction?: TextDirection
  /** The person came for it. */
  isAnchor: boolean
  people: ReturnType<typeof usePeople>
  /** Without it there are no threads, as within one. */
  openThread?: (messageId: string) => void
}

/** One message of a conversation. */
export function MessageBubble({ message, isOwn, direction, isAnchor, people, openThread }: MessageBubbleProps) {
  const t = useText()
  const { id, channel_id, body_rich, attachments, last_reply_number = 0, thread_emails = [] } = message
  const { canEditTasks } = useWorkspaceAccess()
  const makeTask = () =>
    openTaskCreation({
      isPersonal: !canEditTasks,
      workspaceId: message.workspace_id ?? undefined,
      values: {
        title: taskTitleFromMessage(body_rich),
        description: body_rich,
        attachments,
        source_channel_id: channel_id,
        source_message_id: id,
      },
    })
  return (
    <Bubble
      said={message}
      isOwn={isOwn}
      people={people}
      react={(emoji, isOn) => addChatReaction({ messageId: id, emoji, isOn })}
      actions={[{ label: t('New task from this'), icon: <RiridaTasks />, onSelect: makeTask }]}
      thread={openThread && { count: last_reply_number, emails: thread_emails, open: () => openThread(id) }}
      attributes={{
        id: `message-${id}`,
        dir: direction,
        'data-chat-message-id': id,
        'data-anchor': isAnchor || undefined,
      }}
    />
  )
}
