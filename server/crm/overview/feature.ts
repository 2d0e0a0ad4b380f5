import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import * as functions from '#common/crm/overview/functions.ts'
import { isCounted } from '#common/crm/records/list/recordFilters.ts'
import {
  LEAD_STATUSES,
  RECORD_PRIORITIES,
  type RecordPriority,
  type RecordStatus,
  TICKET_STATUSES,
} from '#common/crm/records/recordLabels.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'

/** As people choose them in forms. What nobody chooses comes last. */
const placeIn = (order: readonly string[], value = '') => order.indexOf(value) >>> 0

/** Sales and support in numbers. */
export default feature(functions, f => {
  f.function('summarizeCrm', { input: {}, access: may('crm.access') }, async (_, c) => {
    const hidden = closedFields(c.caller.permissions, 'read')
    const isPriced = !hidden.includes('amount')
    const where = [isCounted]
    const [all, deals, pipelines] = await Promise.all([
      c.group('CrmRecord', {
        where,
        by: hidden.includes('priority') ? (['kind', 'status'] as const) : (['kind', 'status', 'priority'] as const),
      }),
      c.group('CrmRecord', {
        query: { kind: 'DEAL' },
        where,
        by: isPriced ? (['stage_id', 'currency'] as const) : (['stage_id'] as const),
        sum: isPriced ? ['amount' as const] : [],
      }),
      c.list('CrmPipeline', { sort: 'created_date' }),
    ])
    const groups = all.map(({ by: [kind, status, priority], count }) => ({
      kind,
      status: status as RecordStatus,
      priority: (priority || undefined) as RecordPriority | undefined,
      count,
    }))
    const of = (wanted: string) => groups.filter(({ kind }) => kind === wanted)
    const total = (kind: string) => of(kind).reduce((sum, { count }) => sum + count, 0)
    return {
      counts: { LEAD: total('LEAD'), DEAL: total('DEAL'), TICKET: total('TICKET'), QUOTE: total('QUOTE') },
      pipeline: pipelines.flatMap(({ name: pipeline, stages }) =>
        stages.flatMap(({ id, name, category }) =>
          deals.flatMap(({ by: [stage_id, currency = ''], count, sum }) =>
            stage_id === id
              ? { stage_id, name, pipeline, category, count, currency, ...(isPriced && { amount: sum.amount }) }
              : [],
          ),
        ),
      ),
      tickets: of('TICKET')
        .toSorted(
          (one, other) =>
            placeIn(TICKET_STATUSES, one.status) - placeIn(TICKET_STATUSES, other.status) ||
            placeIn(RECORD_PRIORITIES, other.priority) - placeIn(RECORD_PRIORITIES, one.priority),
        )
        .map(({ status, priority, count }) => ({ status, priority, count })),
      leads: of('LEAD')
        .toSorted((one, other) => placeIn(LEAD_STATUSES, one.status) - placeIn(LEAD_STATUSES, other.status))
        .map(({ status, count }) => ({ status, count })),
      generatedAt: new Date().toISOString(),
    }
  })
})
