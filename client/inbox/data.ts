import { optimisticEntityUpdate } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/inbox/functions.ts'
import { type InboxAction, patchOf } from '#common/inbox/status.ts'

const { manageInboxItem, countUnreadItems } = callable(functions)
export { countUnreadItems }

/** How many the server changes in one go. */
const atOnce = 500

let sending: Promise<unknown> = Promise.resolve()

/** One change goes after the other: whoever reads something and wants it unread again at once has the last word. */
function sendInTurn(change: functions.InboxChange) {
  const send = () => manageInboxItem(change)
  const answer = sending.then(send, send)
  sending = answer
  return answer
}

/**
 * Does the same to several notifications at once. Every open view shows it before the server has it. What the server
 * refuses, or no longer has, comes back as it is there, and the promise fails.
 */
export async function changeInboxItemStatus(
  ids: string[],
  action: InboxAction,
  extra: Pick<functions.InboxChange, 'snoozed_until' | 'all_matching'> = {},
) {
  if (!ids.length && !extra.all_matching) return
  const answers = Array.from({ length: Math.ceil(ids.length / atOnce) || 1 }, (_, at) =>
    sendInTurn({ action, item_ids: ids.slice(at * atOnce, (at + 1) * atOnce), ...extra }),
  )
  const confirm = async (id: string, at: number) => {
    const { items } = await answers[Math.floor(at / atOnce)]!
    const item = items.find(each => each.id === id)
    if (!item) throw new Error('Inbox change could not be confirmed')
    return item
  }
  const patch = patchOf(action, extra.snoozed_until)
  const changes = ids.map((id, at) => optimisticEntityUpdate('InboxItem', id, patch, () => confirm(id, at)))
  const failed = (await Promise.allSettled([...answers, ...changes])).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}
