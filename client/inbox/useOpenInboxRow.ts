import { useCallback } from 'react'
import { changeInboxItemStatus } from '#client/inbox/data.ts'
import { textIn } from '#client/inbox/shared/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { type PlaceOptions, useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { placeOf } from '#common/inbox/placeOf.ts'
import { isInboxItemUnread } from '#common/inbox/status.ts'

/** Marks what is unread among the notifications of some rows as read. */
const markRead = (rows: readonly InboxRow[], more: Parameters<typeof changeInboxItemStatus>[2] = {}) =>
  changeInboxItemStatus(
    rows.flatMap(({ items }) => items.filter(isInboxItemUnread).map(({ id }) => id)),
    'mark_all_read',
    more,
  )

const wish = (...wanted: Parameters<typeof markRead>) =>
  attempt(() => markRead(...wanted), { failed: textIn()('Could not save this change. Please try again.') })

/** The same for somebody who has asked for it, and is told if it fails. */
export const readInboxRows = (rows: readonly InboxRow[]) => wish(rows)

/** The same for all that is unread, also behind these rows, which are the newest. */
export const readAllItems = (rows: readonly InboxRow[]) => wish(rows, { all_matching: true })

/** Whoever looks at a row has read it. If the server does not hear of it, it stays unread, and nobody is bothered. */
export const noteInboxRowSeen = (row: InboxRow) => void markRead([row]).catch(() => {})

/** Leads to what a row tells of. */
export function useOpenInboxRow() {
  const openPlace = useOpenPlace()
  return useCallback(
    async (row: InboxRow, options?: PlaceOptions) => {
      noteInboxRowSeen(row)
      const { source_workspace_id: workspace } = row.item
      const place = placeOf(row.item)
      if (place) await openPlace(place, { workspace, ...options })
    },
    [openPlace],
  )
}
