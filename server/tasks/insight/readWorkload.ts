import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/tasks/insight/functions.ts'
import { planWorkload } from '#common/tasks/insight/workload.ts'
import { notClosed } from '#common/tasks/views/viewTaskSearch.ts'
import type { Reading } from '#server/core/feature.ts'
import { readViewSearch } from '#server/tasks/insight/readViewSearch.ts'

/** What is done is no load any more. */
const isLeft = [notClosed, { ...notClosed, field: 'is_completed' as const }]

export async function readWorkload(
  { view_id, from, to, with_closed }: InputOf<typeof functions.getWorkloadReport>,
  c: Reading,
) {
  const view = await c.get('View', view_id)
  const { query, where = [] } = await readViewSearch(view, c)
  const isAssigned = { field: 'assignee_email' as const, texts: [''], isNot: true }
  const search = {
    query,
    where: [...where, isAssigned, ...(with_closed ? [] : isLeft)],
    projection: 'task_load',
    limit: 50_000, // each further page costs as much as the first
  }
  const tasks: RecordOf<'Task'>[] = []
  for (let after: string | null | undefined; after !== null;) {
    const { rows, next } = await c.page('Task', { ...search, after })
    tasks.push(...rows)
    after = next
  }
  const { includeUnestimated = true, fallbackEstimateSec = 0 } = view.config_json
  return planWorkload(tasks, { from, to, withUnestimated: includeUnestimated, fallbackSec: fallbackEstimateSec })
}
