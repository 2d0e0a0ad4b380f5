import { betweenDays } from '#common/core/betweenDays.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isDayField } from '#common/crm/records/fields.ts'
import type { WidgetQuery, WidgetResult } from '#common/dashboards/saved/widgetQuery.ts'
import type { Reading } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { countCrm } from '#server/crm/records/shared/countCrm.ts'
import { countTasks, type Tasks } from '#server/planning/shared/countTasks.ts'
import { readPlaces } from '#server/planning/shared/readPlaces.ts'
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
  const { all, groups } = await c.groups(
    'Task',
    { where },
    { all: { by: [...work, 'is_archived'] }, groups: { by: [...work, field ?? 'is_archived'] } },
  )
  const size = (tasks: readonly Tasks[]) => {
    const { open, completed } = countTasks(tasks)
    return open + completed
  }
  const found = field
    ? [...groupBy(groups, ({ by: [, , value] }) => value || (field === 'priority' ? 'normal' : ''))]
        .map(([key, alike]) => ({ key, count: size(alike) }))
        .filter(({ count }) => count)
        .toSorted((one, other) => other.count - one.count)
    : []
  const shown = found.slice(0, limit)
  const names = await readNames(field, c)
  return {
    value: size(all),
    // Somebody may have a task in a list that is closed to them.
    categories: shown.map(({ key }) => (names ? (names.get(key) ?? '') : key)),
    series: shown.map(({ count }) => count),
    groupKeys: shown.map(({ key }) => key),
    viewerScoped: !c.caller.isOwner,
    hasMoreGroups: found.length > shown.length,
  }
}

async function readNames(field: TaskField | undefined, c: Reading) {
  if (field !== 'list_id' && field !== 'space_id') return
  const { listNames, spaceNames } = await readPlaces(c)
  return field === 'list_id' ? listNames : spaceNames
}
