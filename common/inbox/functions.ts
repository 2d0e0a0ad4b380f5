import { change } from '#common/core/functions.ts'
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

/** Does the same to several notifications of the caller, and answers them as they are now. */
export const manageInboxItem = change<(input: InboxChange) => { items: RecordOf<'InboxItem'>[] }>({ cooldownMs: 0 })
