import { z } from 'zod'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { textIn } from '#server/comments/copy.ts'
import { writeComment } from '#server/comments/writeComments.ts'

const text = z.string().trim().min(1).max(10_000)

/** Lets the assistant propose a comment in the person's name. */
export const offerComment = () =>
  offerAction({
    type: 'add_comment',
    category: 'tasks',
    description: 'Comments on a task in the name of the person.',
    payload: { task_id: z.string().min(1).max(200), text },
    describe: async ({ task_id, text }, c, language) =>
      textIn(language)('Comment on “{0}”: {1}', (await c.get('Task', task_id)).title, text),
    async run({ task_id, text }, c) {
      const { comment } = await writeComment({ client_request_id: crypto.randomUUID(), task_id, body_rich: text }, c)
      return { id: comment.id, task_id }
    },
  })
