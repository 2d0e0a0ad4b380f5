import { optimisticEntityUpdate } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/inbox/functions.ts'
import { type InboxAction, patchOf } from '#common/inbox/status.ts'

const { manageInboxItem } = callable(functions)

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
  const answer = manageInboxItem({ action, item_ids: ids, ...extra })
  const confirm = async (id: string) => {
    const item = (await answer).items.find(each => each.id === id)
    if (!item) throw new Error('Inbox change could not be confirmed')
    return item
  }
  const patch = patchOf(action, extra.snoozed_until)
  const changes = ids.map(id => optimisticEntityUpdate('InboxItem', id, patch, () => confirm(id)))
  const failed = (await Promise.allSettled([answer, ...changes])).find(({ status }) => status === 'rejected')
  if (failed) throw (failed as PromiseRejectedResult).reason
}
