import './Activity.css'
import { Activity, useState } from 'react'
import { MessageComposer } from '#client/chat/shared/composer/MessageComposer.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { AttachButton } from '#client/files/shared/AttachButton.tsx'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import { useFileRemoval } from '#client/files/shared/useFileRemoval.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { useShownActivity } from '#client/tasks/activity/ActivityFilter.tsx'
import { checkLength } from '#client/tasks/activity/checkLength.ts'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { CommentThread } from '#client/tasks/activity/CommentThread.tsx'
import { useText } from '#client/tasks/activity/copy.ts'
import { DeliveryMenu } from '#client/tasks/activity/DeliveryMenu.tsx'
import { outgoingComments } from '#client/tasks/activity/outgoingComments.ts'
import TaskFollowers from '#client/tasks/activity/TaskFollowers.slot.tsx'
import { TaskFromDraft, TaskFromDraftItem } from '#client/tasks/activity/TaskFromDraft.tsx'
import { Timeline } from '#client/tasks/activity/Timeline.tsx'
import { useMentionAccess } from '#client/tasks/activity/useMentionAccess.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import type { DeliveryChannel } from '#common/comments/functions.ts'

/** What happens to the open task, and where people talk about it. */
export default function TaskActivity() {
  const t = useText()
  const { task, capabilities, isLocked, target } = useTaskDetail()
  const { commentId } = target
  // What leads to a reply may name it alone.
  const { record: comment } = useRecord('Comment', commentId, { workspaceId: task.workspace_id ?? undefined })
  const rootCommentId = target.rootCommentId ?? comment?.parent_comment_id ?? null
  const [threadId, setThreadId] = useState(rootCommentId)
  // A link may lead to another comment while the task is open.
  const wanted = `${commentId} ${rootCommentId} ${target.turn}`
  const [shown, setShown] = useState(wanted)
  if (shown !== wanted) {
    setShown(wanted)
    setThreadId(rootCommentId)
  }

  const scope = commentScope(task.id, threadId ?? undefined)
  const uploads = useUploads(scope, {
    purpose: 'task_activity_attachment',
    workspaceId: task.workspace_id,
    taskId: task.id,
  })
  const removeFile = useFileRemoval<ShownFile>(({ id }) => uploads.remove(id!))
  const [, changeShown] = useShownActivity()
  const [channels, setChannels] = useState<DeliveryChannel[]>([])
  const openToMentioned = useMentionAccess(task)
  async function send(bodyRich: string) {
    checkLength(bodyRich)
    await openToMentioned(bodyRich)
    changeShown(now => (now === 'comments' ? now : 'all')) // else nobody would see it
    const place = threadId ? { parent_comment_id: threadId } : { channels }
    setChannels([])
    try {
      await outgoingComments.say({ task_id: task.id, ...place, bodyRich })
    } catch (error) {
      // A file has not arrived, and all stands in its field again.
      if (!threadId) setChannels(now => (now.length ? now : channels))
      throw error
    }
  }

  return (
    <DropZone className="task-activity chat-aside" onFiles={capabilities.canComment ? uploads.add : undefined}>
      <div className="task-activity-head">
        <TaskFollowers />
      </div>
      <Activity mode={threadId ? 'hidden' : 'visible'}>
        <div className="task-activity-part">
          <Timeline targetId={rootCommentId ? null : comment?.id} openThread={setThreadId} />
        </div>
      </Activity>
      {threadId && (
        <CommentThread
          key={`${threadId} ${wanted}`}
          rootId={threadId}
          targetId={threadId === rootCommentId ? commentId : null}
          showsUnread={target.isUnread && threadId === rootCommentId}
          close={() => setThreadId(null)}
        />
      )}
      {capabilities.canComment ? (
        <div className="task-activity-composer">
          <FileTiles files={uploads.files} onRemove={removeFile} />
          <MessageComposer
            key={scope}
            scope={scope}
            surface="thread"
            workspaceId={task.workspace_id ?? undefined}
            specialMentions="assignees"
            placeholder={threadId ? t('Write a reply') : t('Write a comment')}
            onSend={send}
            onPaste={uploads.paste}
            hasMore={uploads.files.length > 0}
            addRecording={uploads.addRecording}
            start={
              <>
                <AttachButton uploads={uploads} />
                {threadId || task.personal_list ? (
                  <TaskFromDraft scope={scope} />
                ) : (
                  <DeliveryMenu taskId={task.id} chosen={channels} onChange={setChannels}>
                    <TaskFromDraftItem scope={scope} />
                  </DeliveryMenu>
                )}
              </>
            }
            isFirst={!!threadId && threadId !== rootCommentId}
          />
        </div>
      ) : (
        <p className="task-activity-closed">
          {isLocked ? t('Comments are closed for this task.') : t('You can read this task, but not comment on it.')}
        </p>
      )}
    </DropZone>
  )
}
