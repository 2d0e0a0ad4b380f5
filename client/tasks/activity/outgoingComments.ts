import type { KeptMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import { createOutbox } from '#client/chat/shared/outgoing/createOutbox.ts'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { draftKey } from '#client/core/device/drafts.ts'
import { createComment } from '#client/tasks/activity/data.ts'

interface KeptComment extends KeptMessage {
  task_id: string
  parent_comment_id?: string
}

/** What somebody types about a task, or in reply to a comment, and what waits there. */
export const commentScope = (taskId: string, rootId?: string) =>
  draftKey('comment', taskId, ...(rootId ? [rootId] : []))

export const outgoingComments = createOutbox<KeptComment>({
  kind: 'comment',
  scopeOf: ({ task_id, parent_comment_id }) => commentScope(task_id, parent_comment_id),
  mostFiles: 50,
  async send({ client_request_id, task_id, parent_comment_id, bodyRich, files }) {
    const draft = { client_request_id, task_id, parent_comment_id, body_rich: bodyRich, attachments: files }
    const { comment } = await createComment(draft)
    // It stands below the task before it leaves the outbox.
    publishEntityChange('Comment', 'created', comment, 'confirmed', client_request_id)
  },
})
