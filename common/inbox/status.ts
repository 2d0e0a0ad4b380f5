import type { RecordOf } from '#common/core/records.ts'

export const inboxStatuses = ['UNREAD', 'READ', 'DONE', 'CLEARED', 'ARCHIVED'] as const
export type InboxItemStatus = (typeof inboxStatuses)[number]

export const inboxActions = [
  'mark_read',
  'mark_all_read',
  'mark_unread',
  'mark_done',
  'clear',
  'archive',
  'restore',
  'snooze',
] as const
export type InboxAction = (typeof inboxActions)[number]

const statusAfter: Record<InboxAction, InboxItemStatus> = {
  mark_read: 'READ',
  mark_all_read: 'READ',
  mark_unread: 'UNREAD',
  mark_done: 'DONE',
  clear: 'CLEARED',
  archive: 'ARCHIVED',
  restore: 'READ',
  snooze: 'READ',
}

/** What an action makes of a notification, here and on the server. */
export const patchOf = (action: InboxAction, snoozed_until?: string) => ({
  status: statusAfter[action],
  snoozed_until: action === 'snooze' ? (snoozed_until ?? null) : null,
})

type Item = Pick<RecordOf<'InboxItem'>, 'status' | 'snoozed_until'>

export const isInboxItemUnread = ({ status }: Pick<Item, 'status'>) => status === 'UNREAD'

/** They have read it, and nobody waits for what they decide. */
export const mayBeTidied = ({ status, awaits_decision }: Pick<RecordOf<'InboxItem'>, 'status' | 'awaits_decision'>) =>
  status === 'READ' && !awaits_decision

export type InboxLane = 'inbox' | 'later' | 'cleared' | 'archived'

/** The list in which people find a notification. */
export function inboxItemLane({ status, snoozed_until }: Item, now = Date.now()): InboxLane {
  if (status === 'ARCHIVED') return 'archived'
  if (status === 'CLEARED' || status === 'DONE') return 'cleared'
  return snoozed_until && Date.parse(snoozed_until) > now ? 'later' : 'inbox'
}
