import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { DEAL_CATEGORIES, isOver, LEAD_STATUSES, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** Still to be dealt with, by somebody here or by the customer. */
export const openStatuses = {
  LEAD: LEAD_STATUSES.filter(status => !isOver(status)),
  DEAL: DEAL_CATEGORIES.filter(status => !isOver(status)),
  TICKET: TICKET_STATUSES.filter(status => !isOver(status)),
}

/** Why something stands where it does in a person's work. */
export type WorkReason = 'overdue' | 'closing' | 'promised' | 'priority' | 'undated' | 'new' | 'open' | 'status'

const SOON_DAYS = 7

/** By when tickets are promised an answer or an end, and what time it is. */
export interface Promised {
  now: string
  deadlines: ReadonlyMap<string, string | undefined>
}

/** The place of a record among those of a person, and why it stands there: the first is to be done first. */
function placeOf(
  record: CrmRecord,
  today: Day,
  { now, deadlines }: Promised,
): { rank: number; reason: WorkReason; since: string } {
  const { kind, status, expected_close: close, priority, created_date } = record
  if (kind === 'DEAL') {
    if (!close) return { rank: 9, reason: 'undated', since: created_date }
    const isSoon = close <= addDays(today, SOON_DAYS)
    const rank = close < today ? 0 : close === today ? 2 : isSoon ? 5 : 8
    return { rank, reason: close < today ? 'overdue' : 'closing', since: close }
  }
  if (status === 'WAITING_CUSTOMER') return { rank: 10, reason: 'status', since: created_date }
  const deadline = deadlines.get(record.id)
  if (deadline && deadline <= now) return { rank: 0, reason: 'promised', since: deadline }
  if (kind === 'TICKET' && (priority === 'URGENT' || priority === 'HIGH'))
    return { rank: priority === 'URGENT' ? 1 : 3, reason: 'priority', since: created_date }
  // Somebody has been promised an answer.
  if (status === 'NEW' && deadline) return { rank: 3, reason: 'promised', since: deadline }
  if (status === 'NEW') return { rank: 4, reason: 'new', since: created_date }
  if (deadline) return { rank: 5, reason: 'promised', since: deadline }
  if (kind === 'TICKET') return { rank: 6, reason: 'open', since: created_date }
  return { rank: 7, reason: 'status', since: created_date }
}

export interface WorkItem {
  record: CrmRecord
  reason: WorkReason
  /** The day or moment that the reason is about. */
  since: string
  /** It should have been done by now. */
  isOverdue: boolean
  /** It is to be done before all others. */
  isPressing: boolean
}

/** What somebody begins with today: first what is late or urgent, then whatever has waited longest of each sort. */
export const arrangeWork = (records: readonly CrmRecord[], today: Day, promised: Promised): WorkItem[] =>
  records
    .map(record => ({ record, ...placeOf(record, today, promised) }))
    .toSorted((a, b) => a.rank - b.rank || a.since.localeCompare(b.since))
    .map(({ record, reason, rank, since }) => ({ record, reason, since, isOverdue: rank === 0, isPressing: rank < 2 }))
