import { countUnread } from '#common/chat/countUnread.ts'
import type { Records } from '#common/core/records.ts'

type Answered = Pick<Records['Comment'], 'reply_count' | 'deleted_replies'>

/** Replies have numbers, beginning with 1, and those of deleted ones are free for no other. This is the last. */
export const lastReplyOf = ({ reply_count = 0, deleted_replies = [] }: Answered) => reply_count + deleted_replies.length

/** How many replies came after the last one that somebody has read. */
export const countUnreadReplies = (root: Answered, read: number) =>
  countUnread({ last: lastReplyOf(root), deleted: root.deleted_replies }, read)

/** The number of a reply before which so many others are still there. */
export function numberOfReply(position: number, { deleted_replies = [] }: Answered) {
  let number = position + 1
  for (const deleted of deleted_replies.toSorted((one, other) => one - other)) if (deleted <= number) number++
  return number
}
