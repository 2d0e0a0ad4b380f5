import { offerEvent } from '#server/automations/shared/events.ts'
import { offerStep } from '#server/automations/shared/steps.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'
import { mentionsIn } from '#server/chat/shared/mentions.ts'
import { writeComment } from '#server/comments/writeComments.ts'

offerEvent({
  of: 'Comment',
  types: ['task.comment_created', 'task.comment_mentioned'],
  find: ({ action }) => (action === 'created' ? ['task.comment_created', 'task.comment_mentioned'] : []),
  async read({ id }, inside, type) {
    const [comment] = await inside.list('Comment', { query: { id } })
    if (!comment || (type === 'task.comment_mentioned' && !mentionsIn(comment.body_rich).length)) return
    const [task] = await inside.list('Task', { query: { id: comment.task_id } })
    return task && { about: { kind: 'Task', id: task.id }, context: taskContext(task) }
  },
})

offerStep({
  type: 'add_comment',
  async run({ comment = '' }, { c, task, run }) {
    const client_request_id = `${run} ${crypto.randomUUID()}`
    const written = await writeComment({ client_request_id, task_id: task!.id, body_rich: comment }, c)
    return { affected: [{ type: 'comment', id: written.comment.id, label: task!.title }] }
  },
})
