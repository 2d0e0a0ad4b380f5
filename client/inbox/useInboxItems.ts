import { useMemo } from 'react'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { countUnreadItems } from '#client/inbox/data.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { UnreadCounts } from '#common/inbox/functions.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'
import type { InboxItemStatus } from '#common/inbox/status.ts'
import { isOpenMeetingInvite } from '#common/meetings/isMeetingOver.ts'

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

/** Those that nobody has read, the newest first. */
export const useUnreadItems = () => useNewestItems('UNREAD')

const useCountsOfAll = createSharedAnswers(
  async (more?: string) => (more ? countUnreadItems({ __fresh: true }) : undefined),
  ({ entity }, [more]) => !!more && entity === 'InboxItem',
)

/** What badges count, also of what is not loaded. */
export function useUnreadCounts(): UnreadCounts {
  const { records, hasMore } = useUnreadItems()
  const { answer } = useCountsOfAll(hasMore ? 'more' : undefined)
  const now = useMinute() * 60_000
  return useMemo(() => {
    if (hasMore && answer) return answer
    const rows: UnreadCounts['rows'] = {}
    for (const { item } of groupInboxRows(records)) {
      const workspace = item.source_workspace_id ?? ''
      rows[workspace] = (rows[workspace] ?? 0) + 1
    }
    return { rows, meetings: records.filter(item => isOpenMeetingInvite(item, now)).length }
  }, [records, hasMore, answer, now])
}

/** In all workspaces together. */
export const useUnreadCount = () => Object.values(useUnreadCounts().rows).reduce((sum, count) => sum + count, 0)

/** All of them. The newest are there at once, and the rest follows behind them. */
export function useInboxItems(statuses: readonly InboxItemStatus[]) {
  const newest = useNewestItems(statuses)
  const search = useMemo(() => (newest.hasMore ? searchFor(statuses, PIECE) : null), [newest.hasMore, statuses])
  const all = useRecords('InboxItem', search, { ...everywhere, isWhole: true })
  return all.records.length > newest.records.length ? { ...newest, records: all.records } : newest
}
