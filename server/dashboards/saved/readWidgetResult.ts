import { betweenDays } from '#common/core/betweenDays.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isDayField } from '#common/crm/records/fields.ts'
import type { WidgetQuery, WidgetResult } from '#common/dashboards/saved/widgetQuery.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { countCrm } from '#server/crm/records/shared/countCrm.ts'
import { isDone, isOpenWork, type Tasks, withoutLeft } from '#server/planning/shared/countTasks.ts'
import { readPlaces } from '#server/planning/shared/readPlaces.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import { isCompleted, isInUse, isOpen, type TaskCondition } from '#server/planning/shared/taskConditions.ts'

const MOST_GROUPS = 50

/** A dashboard asks for all of its widgets together, and again when something has changed. */
const inLine = fewOfEach(3)

type TaskField = keyof RecordOf<'Task'>

function between<Field extends string>({ entity, dateField, from, until }: WidgetQuery, timeZone: string) {
  if (!dateField) return []
  const isDay = entity === 'TASK' ? dateField === 'due_date' : isDayField(entity, dateField)
  return betweenDays({ dateField: dateField as Field, from, until }, isDay ? undefined : timeZone)
}

export const readWidgetResult = (query: WidgetQuery, timeZone: string, c: Reading): Promise<WidgetResult> =>
  inLine(c.caller.account, () =>
    query.entity === 'TASK' ? count(query, timeZone, c) : countCrm(query, between(query, timeZone), c),
  )

async function count(query: WidgetQuery, timeZone: string, c: Reading): Promise<WidgetResult> {
  const { status, groupBy: [by] = [], limit = MOST_GROUPS } = query
  const ofStatus: Record<string, TaskCondition[]> = { open: [isOpen, isInUse], completed: [isCompleted] }
  const where = [...(ofStatus[status ?? ''] ?? []), ...between<TaskField>(query, timeZone)]
  const work = ['is_completed', 'is_archived'] as const
  const field = by?.field as TaskField | undefined
  const { nameOf, keyOf, column } = await readGroups(field, c)
  const counts = { inUse: notPutAway(await readPutAway(c)) }
  const { all, groups } = await c.groups(
    'Task',
    { where },
    { all: { by: [...work, 'is_archived'], counts }, groups: { by: [...work, column], counts } },
  )
  const size = (tasks: readonly (Tasks & { counts: { inUse: number } })[]) =>
    planningSum(withoutLeft(tasks).map(each => (isDone(each) || isOpenWork(each) ? each.count : 0)))
  const found = field
    ? [...groupBy(groups, ({ by: [, , value] }) => keyOf(value))]
        .map(([key, alike]) => ({ key, count: size(alike) }))
        .filter(({ count }) => count)
        .toSorted((one, other) => other.count - one.count)
    : []
  const shown = found.slice(0, limit)
  return {
    value: size(all),
    categories: shown.map(({ key }) => nameOf(key)),
    series: shown.map(({ count }) => count),
    groupKeys: shown.map(({ key }) => key),
    viewerScoped: !c.caller.isOwner,
    hasMoreGroups: found.length > shown.length,
  }
}

interface Groups {
  /** By what tasks are counted for them. */
  column: TaskField
  keyOf: (value: string) => string
  nameOf: (key: string) => string
}

async function readGroups(field: TaskField | undefined, c: Reading): Promise<Groups> {
  const nameOf = (key: string) => key
  if (field === 'priority') return { column: field, keyOf: value => value || 'normal', nameOf }
  if (field !== 'list_id' && field !== 'space_id')
    return { column: field ?? 'is_archived', keyOf: value => value, nameOf }
  // Somebody may have a task in a list that is closed to them: for them it lies in none, as in reports.
  const { listNames, spaceNames, spaceOf } = await readPlaces(c)
  return field === 'list_id'
    ? { column: field, keyOf: list => (listNames.has(list) ? list : ''), nameOf: key => listNames.get(key) ?? '' }
    : { column: 'list_id', keyOf: list => spaceOf.get(list) ?? '', nameOf: key => spaceNames.get(key) ?? '' }
}
