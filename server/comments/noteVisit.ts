import { lastReplyOf } from '#common/comments/replies.ts'
import type { RecordOf } from '#common/core/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'

/** Notes that the caller has read all replies to a comment. */
export async function noteVisit(c: Changing, comment: RecordOf<'Comment'>) {
  const { id: comment_id, task_id } = comment
  const read_count = lastReplyOf(comment)
  await waitForTurn(c.queries, `${c.caller.account} ${comment_id}`) // another tab may be doing the same
  const [known] = await c.list('CommentThreadVisit', { query: { comment_id }, limit: 1 })
  if (!known) return c.asSystem.create('CommentThreadVisit', { comment_id, task_id, read_count })
  return c.asSystem.update('CommentThreadVisit', known.id, { read_count })
}
