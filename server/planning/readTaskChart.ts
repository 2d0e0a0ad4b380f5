/*
 * Counts tasks for a chart by status, month, list or space, with the number completed in each
 * group. The counting is done by `c.group`, and toGroups then merges the counts whose values lead
 * to the same key. Only lists and spaces have names, and only they are cut down to a limited
 * number of rows.
 */
import { normalizeEmail } from '#common/access/principals.ts'
import { byName } from '#common/core/byName.ts'
import { groupBy } from '#common/core/groupBy.ts'
import {
  MOST_ROWS,
  OTHERS,
  type TaskChartGroup,
  type TaskChartRequest,
} from '#common/dashboards/figures/dashboardTaskChart.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { countTasks, type Tasks, withoutLeft } from '#server/planning/shared/countTasks.ts'
import { readPlaces } from '#server/planning/shared/readPlaces.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import { seesAllWork } from '#server/planning/shared/seesAllWork.ts'
import { isCompleted, isInUse, isOpen, isOwnWork, wasDueBefore } from '#server/planning/shared/taskConditions.ts'

/** So many of the rest can be named in the address of a report. */
const MOST_NAMED = 200

export async function readTaskChart(
  { timeZone, group, measure, project }: TaskChartRequest,
  c: Reading,
): Promise<TaskChartGroup[]> {
  const today = dayIn(timeZone)(new Date().toISOString())
  // A completion rate needs open and completed tasks alike, so it sets no condition, just as `all`
  // does.
  const conditions = {
    all: [],
    'completion-rate': [],
    completed: [isCompleted],
    overdue: [isOpen, isInUse, wasDueBefore(today)],
  }[measure]
  // For a single list nothing is looked up and no such condition is passed on.
  const inUse = project ? [] : notPutAway(await readPutAway(c))
  // Whoever may not see all work gets their own counted, whatever the measure.
  const search = {
    query: { list_id: project || undefined },
    where: [...(seesAllWork(c) ? [] : [isOwnWork(normalizeEmail(c.caller.email))]), ...conditions],
  }
  // The order of `by` matters: toGroups takes the value from the third place.
  const count = async (by: 'status' | 'list_id' | { day: 'created_date'; timeZone: string }): Promise<Tasks[]> =>
    withoutLeft(await c.group('Task', { ...search, by: ['is_completed', 'is_archived', by], counts: { inUse } }))

  if (group === 'status') return toGroups(await count('status'), status => status)
  // Days are counted in the request's time zone and then cut to months: 2024-05-17 and 2024-05-31
  // both become 2024-05.
  if (group === 'month') return toGroups(await count({ day: 'created_date', timeZone }), day => day.slice(0, 7))
  const [tasks, { listNames, spaceNames, spaceOf }] = await Promise.all([count('list_id'), readPlaces(c)])
  // Tasks whose list or space isn't known here stay in the chart, together under an empty key.
  return group === 'list'
    ? toGroups(tasks, list => (listNames.has(list) ? list : ''), listNames)
    : toGroups(tasks, list => spaceOf.get(list) ?? '', spaceNames)
}

/** Of lists and spaces there may be thousands: all but those with the most tasks are one. */
function toGroups(
  tasks: readonly Tasks[],
  keyOf: (value: string) => string,
  names?: ReadonlyMap<string, string>,
): TaskChartGroup[] {
  const groups = [...groupBy(tasks, ({ by: [, , value] }) => keyOf(value))]
    .map(([key, alike]): TaskChartGroup => {
      const { open, completed } = countTasks(alike)
      return { key, name: names?.get(key), count: open + completed, completed }
    })
    .filter(({ count }) => count)
  if (!names || groups.length <= MOST_ROWS) return groups
  // The sort has to come before the cut, so that the smallest groups are the ones merged. Equal
  // counts go by name.
  groups.sort((one, other) => other.count - one.count || byName(one, other))
  // One row is kept free for the merged group: were the limit 10, then 12 groups would leave 9 and
  // merge 3.
  const rest = groups.splice(MOST_ROWS - 1)
  // The sums cover all merged groups, the keys just the first 200 of them.
  const others = {
    key: OTHERS,
    count: planningSum(rest.map(({ count }) => count)),
    completed: planningSum(rest.map(({ completed }) => completed)),
    keys: rest.slice(0, MOST_NAMED).map(({ key }) => key),
  }
  return [...groups, others]
}
