import { useState } from 'react'
import { MessageComposer } from '#client/chat/shared/composer/MessageComposer.tsx'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { AttachButton } from '#client/files/shared/AttachButton.tsx'
import { FileTiles, type ShownFile } from '#client/files/shared/FileTiles.tsx'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'
import { useFileRemoval } from '#client/files/shared/useFileRemoval.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { checkLength } from '#client/tasks/activity/checkLength.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { manageComment } from '#client/tasks/activity/data.ts'
import type { Comment } from '#client/tasks/activity/timeline.ts'
import { useMentionAccess } from '#client/tasks/activity/useMentionAccess.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

const scopeOf = ({ id }: Comment) => draftKey('comment-edit', id)

/** Lets the person go on where they have left a comment, or with what they have typed since. */
export function beginEditing(comment: Comment) {
  if (!readDraft(scopeOf(comment))) writeDraft(scopeOf(comment), comment.body_rich)
}

/** Stands in the place of a comment while its author changes it. */
export function CommentEditor({ comment, close }: { comment: Comment; close: () => void }) {
  const t = useText()
  const { task } = useTaskDetail()
  const openToMentioned = useMentionAccess(task)
  const scope = scopeOf(comment)
  const target = { purpose: 'task_activity_attachment', workspaceId: task.workspace_id, taskId: task.id } as const
  const uploads = useUploads(scope, target)
  const [kept, setKept] = useState<ShownFile[]>(comment.attachments ?? [])
  const removeKept = useFileRemoval<ShownFile>(file => setKept(now => now.filter(other => other !== file)))
  const removeAdded = useFileRemoval<ShownFile>(({ id }) => uploads.remove(id!))

  /** If it cannot be stored, the draft keeps what was typed. */
  async function save(body_rich: string) {
    checkLength(body_rich)
    await openToMentioned(body_rich, comment.body_rich)
    close()
    const store = (files: StoredFile[]) =>
      manageComment({ comment_id: comment.id, action: 'update', body_rich, attachments: [...kept, ...files] })
    const isStored = await attempt(() => uploads.send(store), { failed: t('Could not save comment') })
    if (!isStored) throw new DOMException('The person knows it already', 'AbortError')
  }
  function cancel() {
    removeDraft(scope)
    for (const { id } of uploads.files) uploads.remove(id)
    close()
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- Escape in the text within ends the editing
    <div
      className="comment-editor"
      onKeyDown={event => {
        if (event.key !== 'Escape') return
        event.stopPropagation() // the task stays open
        cancel()
      }}
    >
      <FileTiles files={kept} onRemove={removeKept} />
      <FileTiles files={uploads.files} onRemove={removeAdded} />
      <MessageComposer
        scope={scope}
        surface="thread"
        workspaceId={task.workspace_id ?? undefined}
        specialMentions="assignees"
        placeholder={t('Edit comment')}
        onSend={save}
        onPaste={uploads.paste}
        hasMore={kept.length + uploads.files.length > 0}
        addRecording={uploads.addRecording}
        start={<AttachButton uploads={uploads} />}
        isFirst
      />
      <Button variant="ghost" size="sm" onClick={cancel}>
        {t('Cancel')}
      </Button>
    </div>
  )
}
