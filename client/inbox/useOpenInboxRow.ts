import { useCallback } from 'react'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { changeInboxItemStatus } from '#client/inbox/data.ts'
import { textIn } from '#client/inbox/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { type PlaceOptions, useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { isInboxItemUnread } from '#common/inbox/status.ts'

/** Marks what is unread among the notifications of some rows as read. */
const markRead = (rows: readonly InboxRow[]) =>
  changeInboxItemStatus(
    rows.flatMap(({ items }) => items.filter(isInboxItemUnread).map(({ id }) => id)),
    'mark_all_read',
  )

/** The same for somebody who has asked for it, and is told if it fails. */
export const readInboxRows = (rows: readonly InboxRow[]) =>
  attempt(() => markRead(rows), { failed: textIn()('Could not save this change. Please try again.') })

/** Whoever looks at a row has read it. If the server does not hear of it, it stays unread, and nobody is bothered. */
export const noteInboxRowSeen = (row: InboxRow) => void markRead([row]).catch(() => {})

/** Leads to what a row tells of. */
export function useOpenInboxRow() {
  const openPlace = useOpenPlace()
  return useCallback(
    async (row: InboxRow, options?: PlaceOptions) => {
      const { url, source_workspace_id: workspace } = row.item
      noteInboxRowSeen(row)
      // What has no other place, such as an invitation, is answered on its own page.
      const place = url === createPageUrl('Inbox') ? createPageUrl('InboxItem', { item_id: row.item.id }) : url
      if (place) await openPlace(place, { workspace, ...options })
    },
    [openPlace],
  )
}
