import type { StoredFile } from '#client/chat/shared/files/storedFiles.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { createComment } from '#client/tasks/activity/data.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { ensureRecipientTaskAccess } from '#client/tasks/rules/sharedTaskAccess.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { parseMentions } from '#common/people/mentions.ts'

/** Comments that may not have arrived. The same one sent again keeps its name, so that it never stands there twice. */
const attempts = new Map<string, string>()

/** Posts a comment on the open task. Whoever is mentioned can open the task afterwards, if the person agrees to that. */
export function usePostComment(rootId?: string) {
  const { task } = useTaskDetail()
  const { language } = useLanguage()
  const { confirm } = useAppDialogs()

  return async function post(body_rich: string, attachments: StoredFile[]) {
    const mentioned = parseMentions(body_rich).flatMap(part =>
      part.type === 'mention' && part.mentionType === 'people' ? part.mentionId : [],
    )
    let shared = task
    for (const targetEmail of new Set(mentioned)) {
      const outcome = await ensureRecipientTaskAccess({
        task: shared,
        targetEmail,
        reason: 'mentioned',
        language,
        confirm,
      })
      if (!outcome.allowed) throw new DOMException('The comment was not sent', 'AbortError')
      shared = outcome.task
    }
    const draft = { task_id: task.id, body_rich, parent_comment_id: rootId, attachments }
    const content = JSON.stringify(draft)
    const client_request_id = attempts.get(content) ?? newClientRequestId('comment')
    attempts.set(content, client_request_id)
    const { comment } = await createComment({ ...draft, client_request_id })
    attempts.delete(content)
    return comment
  }
}
