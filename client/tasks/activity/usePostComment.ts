import type { StoredFile } from '#client/chat/shared/files/storedFiles.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { createComment } from '#client/tasks/activity/data.ts'
import { useMentionAccess } from '#client/tasks/activity/useMentionAccess.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'

/** Comments that may not have arrived. The same one sent again keeps its name, so that it never stands there twice. */
const attempts = new Map<string, string>()

/** Posts a comment on the open task. Whoever is mentioned can open the task afterwards, if the person agrees to that. */
export function usePostComment(rootId?: string) {
  const { task } = useTaskDetail()
  const openToMentioned = useMentionAccess()

  return async function post(body_rich: string, attachments: StoredFile[]) {
    await openToMentioned(body_rich)
    const draft = { task_id: task.id, body_rich, parent_comment_id: rootId, attachments }
    const content = JSON.stringify(draft)
    const client_request_id = attempts.get(content) ?? newClientRequestId('comment')
    attempts.set(content, client_request_id)
    const { comment } = await createComment({ ...draft, client_request_id })
    attempts.delete(content)
    return comment
  }
}
