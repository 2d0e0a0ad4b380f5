import { createHash } from 'node:crypto'
import { preview } from '#common/core/text/plainText.ts'
import type { PlannedTask } from '#common/transfer/importPlan.ts'
import type { Changing } from '#server/core/feature.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import type { People } from '#server/transfer/readPeople.ts'

interface Around {
  people: People
  taskOf: (row: PlannedTask) => string
}

/** Gives tasks the comments that they have in the file, each once, with its author and date. */
export const importComments = (c: Changing, rows: readonly PlannedTask[], { people, taskOf }: Around) =>
  Promise.all(
    rows.map(async row => {
      const task_id = taskOf(row)
      let latest: { created_date: string; body_text?: string } | undefined
      for (const { content, author_name, created_date, attachments, source_comment_index } of row.comments) {
        const email = people.find(author_name)
        // Of somebody who is not here, at least the name stays.
        const body_rich = email || !author_name ? content : `${author_name}: ${content}`
        const id = `comment-${crypto.randomUUID()}`
        const source = JSON.stringify([task_id, source_comment_index, content])
        const author = c.as({ ...c.caller, email: email ?? c.caller.email })
        const comment = await author.asSystem.create(
          'Comment',
          {
            id,
            task_id,
            body_rich,
            body_text: preview(body_rich),
            client_request_id: `import-${createHash('sha256').update(source).digest('base64url')}`,
            attachments,
            reactions: {},
          },
          { created: created_date },
        )
        const isLatest = !latest || comment.created_date >= latest.created_date
        if (comment.id === id && isLatest) latest = comment
      }
      if (latest) await changeTask(c, task_id, () => ({ latest_comment: preview(latest.body_text, 200) }), true)
    }),
  )
