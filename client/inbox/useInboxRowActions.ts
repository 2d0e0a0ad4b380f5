import { changeInboxItemStatus } from '#client/inbox/data.ts'
import { openSnooze } from '#client/inbox/openSnooze.ts'
import { textIn, useText } from '#client/inbox/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { type InboxAction, inboxItemLane } from '#common/inbox/status.ts'

/** Does it to all notifications of a row, and says so if that fails. */
export const changeInboxRow = ({ items }: InboxRow, action: InboxAction, snoozed_until?: string) =>
  attempt(
    () =>
      changeInboxItemStatus(
        items.map(({ id }) => id),
        action,
        { snoozed_until },
      ),
    { failed: textIn()('Could not update Inbox item') },
  )

/**
 * What can be done with a row where it stands: whether it counts as read, when it comes back, and whether it stays. `change` does
 * it, and may show the row on its way.
 */
export function useInboxRowActions(
  row: InboxRow,
  change: (action: InboxAction, snoozed_until?: string) => void,
  returnFocus?: () => void,
) {
  const t = useText()
  const lane = inboxItemLane(row.item)
  const read = row.unreadCount
    ? { label: t('Mark as read'), caption: t('Read'), icon: RiridaMailOpen, does: () => change('mark_read') }
    : { label: t('Mark as unread'), caption: t('Unread'), icon: RiridaMail, does: () => change('mark_unread') }
  const snooze =
    lane === 'later'
      ? { label: t('Move to Inbox'), caption: t('Inbox'), icon: RiridaPlainInbox, does: () => change('restore') }
      : {
          label: t('Snooze'),
          caption: t('Snooze'),
          icon: RiridaClock,
          does: () => openSnooze({ choose: until => change('snooze', until), returnFocus }),
        }
  const clear =
    lane === 'cleared' || lane === 'archived'
      ? { label: t('Restore'), caption: t('Restore'), icon: RiridaArchiveRestore, does: () => change('restore') }
      : { label: t('Clear'), caption: t('Clear'), icon: RiridaCheck, does: () => change('clear') }
  return [read, snooze, clear] as const
}
