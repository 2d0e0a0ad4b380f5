import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { InboxItemStatus } from '#common/inbox/status.ts'

const PAGE = 100
/** What follows behind the first page comes in large pieces. */
const PIECE = 2000

const everywhere = { workspaceId: '' }

const searchFor = (status: InboxItemStatus | readonly InboxItemStatus[], limit: number) => ({
  query: { status: typeof status === 'string' ? status : [...status] },
  sort: '-told_at' as const,
  limit,
})

/** The person's notifications from all their workspaces, the newest first. They follow what happens on every device. */
export const useNewestItems = (status: InboxItemStatus | readonly InboxItemStatus[]) =>
  useRecords(
    'InboxItem',
    useMemo(() => searchFor(status, PAGE), [status]),
    everywhere,
  )

const undecided: PageSearchOf<'InboxItem'> = {
  query: { awaits_decision: true, status: ['UNREAD', 'READ'] },
  sort: '-told_at',
  limit: PAGE,
}

/** Those that wait for the person's decision, also if they have read them. */
export const useUndecidedItems = () => useRecords('InboxItem', undecided, everywhere)

/** Those that nobody has read. Beyond a hundred no badge counts on. */
export const useUnreadItems = () => useNewestItems('UNREAD').records

/** All of them. The newest are there at once, and the rest follows behind them. */
export function useInboxItems(statuses: readonly InboxItemStatus[]) {
  const newest = useNewestItems(statuses)
  const search = useMemo(() => (newest.hasMore ? searchFor(statuses, PIECE) : null), [newest.hasMore, statuses])
  const all = useRecords('InboxItem', search, { ...everywhere, isWhole: true })
  return all.records.length > newest.records.length ? { ...newest, records: all.records } : newest
}
