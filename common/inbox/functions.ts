import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { InboxAction } from '#common/inbox/status.ts'

export interface InboxChange {
  action: InboxAction
  item_ids: string[]
  /** For "snooze": an instant, as text. */
  snoozed_until?: string
  /** All unread ones besides, also those that this browser does not know. */
  all_matching?: boolean
}

/** How much is unread, in the rows that badges count. */
export interface UnreadCounts {
  /** By workspace, with "" for what tells of none. */
  rows: Record<string, number>
  /** Invitations to meetings for which it is not too late. */
  meetings: number
}

/** Counts all that is unread of the caller, for whoever has more of it than a browser loads. */
export const countUnreadItems = read<(input: object) => UnreadCounts>({ isAccountWide: true })

/** Does the same to several notifications of the caller, and answers them as they are now. */
export const manageInboxItem = change<(input: InboxChange) => { items: RecordOf<'InboxItem'>[] }>({ cooldownMs: 0 })
