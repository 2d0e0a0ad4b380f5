import { useText } from '#client/chat/lateCopy.ts'
import { titledBody } from '#client/chat/message/messageCopyText.ts'
import type { Stream } from '#client/chat/message/StreamContext.ts'
import { conversationName } from '#client/chat/shared/conversationName.ts'
import { conversationList } from '#client/chat/shared/conversations.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { entityClient } from '#client/core/data/entityClient.ts'
import { attachmentFileName } from '#client/core/files/attachments.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { displayMessageBody } from '#common/chat/displayMessageBody.ts'
import type { RecordOf } from '#common/core/records.ts'
import { taskTitleFromMessage } from '#common/tasks/taskTitleFromMessage.ts'

/** Begins a new task with a message, or with the part of it that somebody has chosen. If there is one already, it opens. */
export function useTaskFromMessage({ go }: Stream, people: ReturnType<typeof usePeople>) {
  const t = useText()
  const shell = useShellContext()

  async function begin(message: RecordOf<'ChatMessage'>, selected: string) {
    const { id, channel_id, sender_id, assigned_to, attachments = [], workspace_id } = message
    const source = { source_channel_id: channel_id, source_message_id: id }
    // What a partner has written becomes a task of the person's own workspace.
    const workspaceId = isElsewhere(shell, workspace_id) ? workspace_id! : undefined
    const options = { requestWorkspaceId: workspaceId, fresh: true, staleIfError: false }
    const [known] = await entityClient.filter('Task', source, '-updated_date', 1, options)
    if (known && !known.is_archived) return go(taskAddress(known.id))

    const body = titledBody({ ...message, body_rich: displayMessageBody(message) })
    const channel = conversationList.getSnapshot().conversations.find(each => each.id === channel_id)
    const lines = [
      ...(selected && selected !== body ? [`${t('Selected text')}:`, selected, `${t('Full message')}:`] : []),
      body,
      channel && `${t('From channel')}: ${conversationName(channel, t)}`,
      `${t('Sender')}: ${people(sender_id).name || sender_id}`,
    ]
    openTaskCreation({
      workspaceId,
      values: {
        title:
          taskTitleFromMessage(selected || body) ||
          attachments.map(attachmentFileName).find(Boolean)?.slice(0, 120) ||
          t('New task from chat'),
        description: lines.filter(Boolean).join('\n'),
        attachments,
        ...(assigned_to && { assignee_emails: [assigned_to] }),
        ...source,
      },
    })
  }
  return (message: RecordOf<'ChatMessage'>, selected: string) =>
    void attempt(() => begin(message, selected), { failed: t('Could not create task. Try again.') })
}
