import { useMemo } from 'react'
import { useInboxItems } from '#client/inbox/useInboxItems.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'
import { inboxItemLane, type InboxItemStatus } from '#common/inbox/status.ts'

export const lanes = ['inbox', 'later', 'cleared'] as const
export type Lane = (typeof lanes)[number]

const open: InboxItemStatus[] = ['UNREAD', 'READ']
const putAway: InboxItemStatus[] = ['DONE', 'CLEARED', 'ARCHIVED']

/** The rows of a lane. What is open and what waits are there together, so that it takes no time to go from one to the other. */
export function useInboxLane(lane: Lane) {
  const { records, ...list } = useInboxItems(lane === 'cleared' ? putAway : open)
  const [others, waiting] = useMemo(() => {
    const waits = records.filter(item => inboxItemLane(item) === 'later')
    const rest = waits.length ? records.filter(item => inboxItemLane(item) !== 'later') : records
    return [groupInboxRows(rest), groupInboxRows(waits)] as const
  }, [records])
  return { ...list, rows: lane === 'later' ? waiting : others }
}
