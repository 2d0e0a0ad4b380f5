import { change, read } from '#common/core/functions.ts'
import type { News } from '#common/inbox/badges.ts'
import type { InboxAction } from '#common/inbox/status.ts'

/** All that is new for the caller, in one answer. */
export const getNews = read<(input: object) => News>({ isAccountWide: true })

/** Does the same to several notifications of the caller, or to all that an action can concern. */
export const manageInboxItem = change<
  (input: { action: InboxAction; item_ids: string[]; snoozed_until?: string; all_matching?: boolean }) => {
    items: string[]
  }
>({ cooldownMs: 0 })
