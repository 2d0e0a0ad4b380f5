import { z } from 'zod'
import { addDays } from '#common/core/days.ts'
import type { Condition } from '#common/core/search.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import * as functions from '#common/crm/work/functions.ts'
import { openStatuses } from '#common/crm/work/myWork.ts'
import { may } from '#server/core/access.ts'
import { feature, type Reading } from '#server/core/feature.ts'

const isNew: Condition<'status'> = { field: 'status', texts: ['NEW'] }
const closesBefore = (day: string): Condition<'expected_close'> => ({
  field: 'expected_close',
  texts: ['', addDays(day, -1)],
  isRange: true,
})

const MOST_DEADLINES = 200

/** By when the caller's own tickets are to be answered or resolved, and new leads answered, the first at the top. Those that wait for a customer are in time. */
async function readDeadlines(c: Reading) {
  const status = ['NEW', ...openStatuses.TICKET.filter(each => each !== 'WAITING_CUSTOMER')]
  const own = await c.group('CrmRecord', {
    query: { kind: ['TICKET', 'LEAD'], owner_email: c.caller.email, archived_at: null, status },
    by: ['id'],
  })
  // By name: it takes no longer when others have thousands.
  const promised = await c.asSystem.group('CrmServiceCommitment', {
    query: { record_id: own.map(({ by: [id] }) => id), ended_at: null },
    where: [{ field: 'due_at', texts: [''], isNot: true }],
    by: ['record_id'],
    smallest: ['due_at'],
  })
  return promised
    .map(({ by: [record_id], smallest }) => ({ record_id, due_at: smallest.due_at! }))
    .toSorted((one, other) => one.due_at.localeCompare(other.due_at))
}

/** What each person has to do with customers today. */
export default feature(functions, f => {
  f.function('getMyCrmFigures', { input: { today: z.iso.date() }, access: may('crm.access') }, async ({ today }, c) => {
    const hidden = closedFields(c.caller.permissions, 'read')
    const isPriced = !hidden.includes('amount')
    const [{ kinds, stages }, deadlines] = await Promise.all([
      c.groups(
        'CrmRecord',
        { query: { owner_email: c.caller.email, archived_at: null, status: Object.values(openStatuses).flat() } },
        {
          kinds: {
            by: ['kind'],
            counts: { ...(!hidden.includes('expected_close') && { isLate: [closesBefore(today)] }), isNew: [isNew] },
          },
          stages: {
            by: isPriced ? ['stage_id' as const, 'currency' as const] : ['stage_id' as const],
            sum: isPriced ? ['amount' as const] : [],
          },
        },
      ),
      readDeadlines(c),
    ])
    const counted_at = new Date().toISOString()
    const of = (kind: string) => kinds.find(({ by: [each] }) => each === kind)
    return {
      counted_at,
      deals: of('DEAL')?.count ?? 0,
      overdue: of('DEAL')?.counts.isLate ?? 0,
      tickets: of('TICKET')?.count ?? 0,
      lateAnswers: deadlines.filter(({ due_at }) => due_at <= counted_at).length,
      deadlines: deadlines.slice(0, MOST_DEADLINES),
      newLeads: of('LEAD')?.counts.isNew ?? 0,
      // Only deals stand in a stage.
      stages: stages.flatMap(({ by: [stage_id, currency = ''], count, sum }) =>
        stage_id ? { stage_id, currency, count, amount: isPriced ? sum.amount : '0' } : [],
      ),
    }
  })
})
