import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { useMyFigures } from '#client/crm/work/useMyFigures.ts'
import { arrangeWork, openStatuses } from '#common/crm/work/myWork.ts'

/** The open records that the person owns, what is to be done first at the top, or only what should have been done by now. */
export function useMyWork(limit: number, isOverdue = false) {
  const { user } = useAuth()
  const today = useCrmToday()
  const { counted_at: now = '', deadlines = [] } = useMyFigures() ?? {}
  const due = deadlines
    .slice(0, limit)
    .map(({ record_id }) => record_id)
    .toSorted() // in any order the same question
  // Of each kind those that can stand at the top: somebody may own thousands.
  const search = (kind: keyof typeof openStatuses) => ({
    query: { kind, owner_email: user?.email, archived_at: null, status: [...openStatuses[kind]] },
    projection: 'row',
    limit,
  })
  const tickets = search('TICKET')
  const promised = {
    ...tickets.query,
    kind: ['TICKET', 'LEAD'],
    status: [...openStatuses.TICKET, ...openStatuses.LEAD],
    id: due,
  }
  const { isHidden } = useFieldAccess()
  // Nobody learns from the order what they do not see.
  const bySight = (field: 'expected_close' | 'priority', order: 'missing last' | string[]) =>
    isHidden(field) ? { sort: 'created_date' as const } : { sort: field, order }
  const lists = [
    useRecords('CrmRecord', user && { ...search('DEAL'), ...bySight('expected_close', 'missing last') }),
    useRecords('CrmRecord', user && { ...tickets, ...bySight('priority', ['URGENT', 'HIGH', 'NORMAL']) }),
    useRecords('CrmRecord', user && due.length ? { ...tickets, query: promised } : null),
    useRecords('CrmRecord', user && { ...search('LEAD'), sort: 'created_date' }),
  ]
  const records = new Map(lists.flatMap(({ records }) => records.map(record => [record.id, record])))
  const all = arrangeWork([...records.values()], today, {
    now,
    deadlines: new Map(deadlines.map(({ record_id, due_at }) => [record_id, due_at])),
  })
  return {
    items: isOverdue ? all.filter(item => item.isOverdue) : all.slice(0, limit),
    isLoading: lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ error }) => error)?.error ?? null,
    reload: () => lists.forEach(({ reload }) => reload()),
  }
}
