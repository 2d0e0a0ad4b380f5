import { z } from 'zod'
import { addDays } from '#common/core/days.ts'
import type { Condition } from '#common/core/search.ts'
import * as functions from '#common/crm/work/functions.ts'
import { openStatuses } from '#common/crm/work/myWork.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'

const isNew: Condition<'status'> = { field: 'status', texts: ['NEW'] }
const closesBefore = (day: string): Condition<'expected_close'> => ({
  field: 'expected_close',
  texts: ['', addDays(day, -1)],
  isRange: true,
})

/** What each person has to do with customers today. */
export default feature(functions, f => {
  f.function('getMyCrmFigures', { input: { today: z.iso.date() }, access: may('crm.access') }, async ({ today }, c) => {
    const { kinds, stages } = await c.groups(
      'CrmRecord',
      { query: { owner_email: c.caller.email, archived_at: null, status: Object.values(openStatuses).flat() } },
      {
        kinds: { by: ['kind'], counts: { isLate: [closesBefore(today)], isNew: [isNew] } },
        stages: { by: ['stage_id', 'currency'], sum: ['amount'] },
      },
    )
    const of = (kind: string) => kinds.find(({ by: [each] }) => each === kind)
    return {
      deals: of('DEAL')?.count ?? 0,
      overdue: of('DEAL')?.counts.isLate ?? 0,
      tickets: of('TICKET')?.count ?? 0,
      newLeads: of('LEAD')?.counts.isNew ?? 0,
      // Only deals stand in a stage.
      stages: stages.flatMap(({ by: [stage_id, currency], count, sum: { amount } }) =>
        stage_id ? { stage_id, currency, count, amount } : [],
      ),
    }
  })
})
