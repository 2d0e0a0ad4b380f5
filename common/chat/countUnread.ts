/** What a conversation knows of its messages, and a message of the replies to it. */
interface Counted {
  last?: number
  deleted?: readonly number[]
}

/** How many there are after the last one that somebody has read. Deleted ones do not count. */
export const countUnread = ({ last = 0, deleted = [] }: Counted, read: number) =>
  Math.max(0, last - read - deleted.filter(number => number > read).length)

/** How many replies a message has. */
export const countReplies = (root: { last_reply_number?: number; deleted_numbers?: number[] }) =>
  countUnread({ last: root.last_reply_number, deleted: root.deleted_numbers }, 0)
