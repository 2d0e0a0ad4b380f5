import type { RecordOf } from '#common/core/records.ts'

export type Comment = RecordOf<'Comment'>
export type Change = RecordOf<'ActivityLog'>

/** Comments of one person, or changes by one person, that follow each other without a break. */
export type Block = {
  key: string
  /** Where another day begins, one of its instants. */
  day?: string
  /** It only goes on with the block above. */
  isContinued: boolean
  /** By e-mail. */
  who: string
} & ({ comments: Comment[] } | { changes: Change[] })

/** A part of a long list, the newest first. */
interface Read<Item> {
  records: readonly Item[]
  hasMore: boolean
}

const BREAK_MS = 5 * 60_000
/** A browser draws blocks as a whole, and those near the window only. */
const MOST = 10

/** What goes along with a change of `allowed_user_emails` or `list_id` says nothing new. */
export const silentFields = ['shared_with_emails', 'guest_emails', 'personal_list', 'personal_list_owner_email']

const isComment = (item: Comment | Change): item is Comment => 'body_rich' in item

/**
 * What was said about a task and what was done to it, as one story, the oldest first. Both are read in pages: what is older
 * than the end of either has to wait for its next one.
 */
export function tellStory(comments: Read<Comment>, changes: Read<Change>, dayOf: (at: string) => string): Block[] {
  const ends = [comments, changes].map(({ records, hasMore }) => (hasMore ? (records.at(-1)?.created_date ?? '') : ''))
  const start = ends.toSorted().at(-1)!
  const items = [...comments.records, ...changes.records.filter(({ field }) => !silentFields.includes(field))]
    .filter(({ created_date }) => created_date >= start)
    .toSorted((one, other) =>
      one.created_date < other.created_date ? -1 : one.created_date > other.created_date ? 1 : 0,
    )

  const blocks: Block[] = []
  let last: Comment | Change | undefined
  let lastDay: string | undefined
  for (const item of items) {
    const { created_date: at } = item
    // What an automation writes in somebody's name stands by itself.
    const who = isComment(item) ? [item.created_by, item.rule_name].join(' ').trim() : item.user_email
    const day = dayOf(at)
    const isOtherDay = day !== lastDay
    const isLater = !!last && Date.parse(at) - Date.parse(last.created_date) > BREAK_MS
    const block = blocks.at(-1)
    const isOther = isOtherDay || isLater || !last || isComment(item) !== isComment(last) || block?.who !== who
    const said = block && 'comments' in block ? block.comments : undefined
    const done = block && 'changes' in block ? block.changes : undefined
    if (!isOther && isComment(item) && said && said.length < MOST) said.push(item)
    else if (!isOther && !isComment(item) && done) done.push(item)
    else {
      const shared = { ...(isOtherDay && { day: at }), isContinued: !isOther, who }
      // A comment keeps its place on the screen when the server has confirmed it.
      if (isComment(item)) blocks.push({ key: item.client_request_id, ...shared, comments: [item] })
      else blocks.push({ key: item.id, ...shared, changes: [item] })
    }
    last = item
    lastDay = day
  }
  return blocks
}
