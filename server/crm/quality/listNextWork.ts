import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/quality/functions.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import type { Reading } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { MOST_LINKS } from '#server/crm/links/shared/linkToRecord.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'

const SHOWN = 10
/** What was touched last: nobody works on more for one customer. */
const MOST_RECORDS = 200

export async function listNextWork({ customer_id }: InputOf<typeof functions.listNextWork>, c: Reading) {
  const profiles = await findProfiles(customer_id, c)
  const records = await c.list('CrmRecord', {
    query: { customer_id: profiles.map(({ id }) => id), archived_at: null },
    sort: '-updated_date',
    projection: 'row',
    limit: MOST_RECORDS,
  })
  if (!records.length) return []
  const links = await c.asSystem.list('CrmLink', {
    query: { record_id: records.map(({ id }) => id), source_entity: ['Task', 'Meeting'], past: null },
    sort: '-created_date',
    limit: MOST_LINKS,
  })
  if (!links.length) return []
  const query = { id: [...new Set(links.map(({ source_id }) => source_id))] }
  const tasks = await c.list('Task', {
    query,
    where: notPutAway(await readPutAway(c)),
    projection: 'task_list',
    sort: 'due_date',
    order: 'missing last',
    limit: query.id.length,
  })
  const open = tasks.filter(task => !isTaskComplete(task) && !isTaskClosed(task)).slice(0, SHOWN)
  const now = new Date().toISOString()
  const work = await Promise.all([
    open.length ? c.findIn('Task', { query: { id: open.map(({ id }) => id) }, projection: 'task_list' }) : { rows: [] },
    c.findIn('Meeting', {
      query,
      where: [{ field: 'start_at', texts: [now, ''], isRange: true }],
      sort: 'start_at',
      limit: SHOWN,
    }),
  ])
  const placeOf = (due?: string | null) => due ?? '~' // what has no day comes last
  return work
    .flatMap(({ rows }) => rows)
    .sort((one, other) => (placeOf(one.due) < placeOf(other.due) ? -1 : 1))
    .slice(0, SHOWN)
}
