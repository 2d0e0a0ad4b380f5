import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute, useToday } from '#client/core/text/clock.ts'
import { deadlineOf } from '#common/crm/operations/serviceTime.ts'
import { arrangeWork, openStatuses } from '#common/crm/work/myWork.ts'

/** Any of them may be late by what was promised, which their order does not say. */
const MOST_TICKETS = 200

/**
 * The open records that the person owns, what is to be done first at the top, or only what should have been done by now. Of those,
 * `lateTickets` says how many are tickets.
 */
export function useMyWork(limit: number, isOverdue = false) {
  const { user } = useAuth()
  const today = useToday()
  // Of each kind those that can stand at the top: somebody may own thousands.
  const search = (kind: keyof typeof openStatuses) => ({
    query: { kind, owner_email: user?.email, archived_at: null, status: [...openStatuses[kind]] },
    projection: 'row',
    limit,
  })
  const lists = [
    useRecords('CrmRecord', user && { ...search('DEAL'), sort: 'expected_close', order: 'missing last' }),
    useRecords(
      'CrmRecord',
      user && {
        ...search('TICKET'),
        sort: 'priority',
        order: ['URGENT', 'HIGH', 'NORMAL'],
        limit: Math.max(limit, MOST_TICKETS),
      },
    ),
    useRecords('CrmRecord', user && { ...search('LEAD'), sort: 'created_date' }),
  ]
  const tickets = lists[1]!.records.map(({ id }) => id).toSorted() // in any order the same question
  const promises = useRecords(
    'CrmServiceCommitment',
    tickets.length ? { query: { record_id: tickets, ended_at: null }, limit: tickets.length } : null,
  ).records
  const now = useMinute() * 60_000
  // To find a deadline means to go through the hours of a calendar.
  const deadlines = useMemo(() => new Map(promises.map(each => [each.record_id, deadlineOf(each)])), [promises])
  const all = arrangeWork(
    lists.flatMap(({ records }) => records),
    today,
    { now: new Date(now).toISOString(), deadlines },
  )
  const overdue = all.filter(item => item.isOverdue)
  return {
    items: isOverdue ? overdue : all.slice(0, limit),
    lateTickets: overdue.filter(({ record }) => record.kind === 'TICKET').length,
    isLoading: lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ error }) => error)?.error ?? null,
    reload: () => lists.forEach(({ reload }) => reload()),
  }
}
