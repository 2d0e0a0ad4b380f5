import { useCallback } from 'react'
import { textIn } from '#client/inbox/shared/copy.ts'
import { changeInboxItemStatus } from '#client/inbox/shared/data.ts'
import { type PlaceOptions, useOpenPlace } from '#client/inbox/shared/useOpenPlace.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { isInboxItemUnread } from '#common/inbox/status.ts'

/** Marks what is unread among the notifications of some rows as read, and says so if that fails. */
export async function markInboxRowsRead(rows: readonly InboxRow[]) {
  const ids = rows.flatMap(({ items }) => items.filter(isInboxItemUnread).map(({ id }) => id))
  const work = () => changeInboxItemStatus(ids, 'mark_all_read')
  await attempt(work, { failed: textIn()('Could not mark it as read') })
}

/** Leads to what a row tells of. */
export function useOpenInboxRow() {
  const openPlace = useOpenPlace()
  return useCallback(
    async (row: InboxRow, options?: PlaceOptions) => {
      const { url, source_workspace_id: workspace } = row.item
      void markInboxRowsRead([row])
      if (url) await openPlace(url, { workspace, ...options })
    },
    [openPlace],
  )
}
