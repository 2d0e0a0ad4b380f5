import { foldLetters } from '#common/core/words.ts'
import { describePlanningRow, type EvaluatedRow } from '#common/planning/describePlanningRow.ts'
import type { PlanningData, PlanningRow } from '#common/planning/planningData.ts'
import { isInPeriod } from '#common/planning/planningDays.ts'
import type { ChartChoice, PlanningQuery } from '#common/planning/planningQuery.ts'
import { locate } from '#common/planning/planningQueryDefaults.ts'

type Test = (row: PlanningRow) => boolean

/** What was chosen in a chart, or nothing if it can not be read. */
function readChoice(chart: string): ChartChoice | null {
  try {
    const choice: unknown = JSON.parse(chart)
    return choice && typeof choice === 'object' && !Array.isArray(choice) ? choice : null
  } catch {
    return null
  }
}

function chartTests(chart: string): Test[] {
  const choice = readChoice(chart)
  if (!choice) return [() => false]
  const { updatedBefore, updatedOn, completedOn, laterOrUnscheduled } = choice
  const tests: Test[] = []
  // What is no list means nothing.
  const choose = (chosen: unknown, valuesOf: (row: PlanningRow) => string[]) => {
    if (chosen === undefined) return
    const wanted = new Set<unknown>(Array.isArray(chosen) ? chosen : [])
    tests.push(row => valuesOf(row).some(value => wanted.has(value)))
  }
  choose(choice.statuses, ({ status }) => [status])
  choose(choice.lists, ({ list_id }) => [list_id])
  choose(choice.spaces, ({ space_id }) => [space_id])
  choose(choice.people, ({ assignees }) => (assignees.length ? assignees : ['']))
  choose(choice.priorities, ({ priority }) => [priority || 'normal'])
  if (updatedBefore) tests.push(({ updated_date, created }) => (updated_date || created) <= updatedBefore)
  if (updatedOn) tests.push(({ activity_day }) => activity_day === updatedOn)
  if (completedOn) tests.push(({ completion_days }) => completion_days.includes(completedOn))
  if (laterOrUnscheduled) tests.push(({ due_date }) => !due_date || due_date >= laterOrUnscheduled)
  return tests
}

/** What a task has to be, whoever has it and whenever it is done. */
function rowTests(data: PlanningData, query: PlanningQuery): Test[] {
  const { view, cycle, location, chart, type, subtasks } = query
  const tests = chart ? chartTests(chart) : []
  // Of the sprint of a space, what was in it counts, wherever it is now.
  const isOfSprint =
    view === 'sprint' &&
    data.cycles.some(({ id, kind, space }) => id === cycle && kind === 'scrum' && location === `space:${space}`)
  if (location && !isOfSprint) {
    const isInside = locate(location, data)
    // A sprint still has the tasks that have left its list since.
    const list = view === 'sprint' && location.startsWith('list:') ? location.slice(5) : null
    tests.push(
      row =>
        isInside({ list: row.list_id, space: row.space_id }) ||
        (!!list && row.boundaries.some(boundary => boundary.list === list)),
    )
  }
  if (type) tests.push(({ task_type }) => task_type === type)
  const search = foldLetters(query.search?.trim() ?? '')
  if (search)
    tests.push(
      ({ title, task_number }) => foldLetters(title).includes(search) || String(task_number ?? '').includes(search),
    )
  if (subtasks === false) tests.push(({ parent_task_id }) => !parent_task_id)
  return tests
}

/** Says whose hours count. */
function personTest({ teams }: PlanningData, { team, person, exclusive_team }: PlanningQuery) {
  const members = new Set(teams.find(({ id }) => id === team)?.members)
  const countOf = new Map<string, number>()
  for (const email of teams.flatMap(({ members }) => [...new Set(members)]))
    countOf.set(email, (countOf.get(email) ?? 0) + 1)
  const isExclusive = (count = 0) => {
    if (exclusive_team === '__multiple') return count > 1
    return count === (exclusive_team === '__none' ? 0 : 1)
  }
  const isAsked = (email: string) =>
    (!team || members.has(email)) && (!person || person === '__none' || email === person)
  return {
    isAsked,
    hasHours: (email: string) => isAsked(email) && (!exclusive_team || isExclusive(countOf.get(email))),
  }
}

/** Says whether the dates of a task put it into the period. */
function periodTest({ from, to, basis = 'due' }: PlanningQuery, hasHours: boolean): Test {
  if (!from && !to) return () => true
  const isIn = (day: string) => isInPeriod(day, from, to)
  const tests: Record<string, Test> = {
    due: ({ due_date }) => isIn(due_date),
    start: ({ start_date }) => isIn(start_date),
    completed: ({ completed_day }) => isIn(completed_day),
    created: ({ created_day }) => isIn(created_day),
    // It is enough if its days overlap with the period.
    scheduled({ start_date, due_date }) {
      const last = due_date || start_date
      return !!last && (!from || last >= from) && (!to || (start_date || last) <= to)
    },
    logged: () => hasHours,
  }
  return tests[basis] ?? (() => true)
}

/** The tasks that a query means, with what follows from their dates and hours. */
export function evaluatePlanningRows(data: PlanningData, query: PlanningQuery = {}): EvaluatedRow[] {
  const { view, from, to, signal, also = '', person, team, exclusive_team, basis, threshold = 7 } = query
  const hasPeriod = !!(from || to)
  const isNarrowed = hasPeriod || !!person || !!team || !!exclusive_team
  // A list of hours also shows the tasks above those on which people worked.
  const isOfHours = view === 'time' && basis === 'logged' && !signal
  const tests = rowTests(data, query)
  const { isAsked, hasHours } = personTest(data, query)
  const [isInTime, isInTimeWithHours] = [periodTest(query, isOfHours), periodTest(query, true)]
  const wanted = [signal, ...also.split(',')].filter(each => !!each) as string[]

  const kept = new Map<string, EvaluatedRow>()
  for (const row of data.rows) {
    if (!tests.every(test => test(row))) continue
    const logs = row.logs.filter(({ email, day }) => hasHours(email) && (!hasPeriod || isInPeriod(day, from, to)))
    if (person === '__none') {
      if (row.assignees.length) continue
    } else if ((team || person) && !isOfHours && !row.assignees.some(isAsked) && !(basis === 'logged' && logs.length))
      continue
    if (!(logs.length ? isInTimeWithHours : isInTime)(row)) continue
    const evaluated = describePlanningRow(row, logs, { today: data.today, threshold, isNarrowed, view })
    if (!data.full_time_scope) evaluated.errorMinutes = null
    if (wanted.every(each => evaluated.signals.includes(each))) kept.set(row.id, evaluated)
  }

  addToAncestors(data.rows, kept)
  const rows = [...kept.values()]
  return isOfHours && isNarrowed
    ? rows.filter(({ logs, descendantSeconds }) => logs.length || descendantSeconds > 0)
    : rows
}

/** What was done on a task also counts for all in which it lies. */
function addToAncestors(rows: readonly PlanningRow[], kept: ReadonlyMap<string, EvaluatedRow>) {
  const withParent = [...kept.values()].filter(({ row }) => row.parent_task_id)
  if (!withParent.length) return
  const parentOf = new Map(rows.map(({ id, parent_task_id }) => [id, parent_task_id]))
  for (const { row, seconds, spentSeconds } of withParent) {
    const passed = new Set([row.id])
    for (let above = row.parent_task_id; above && !passed.has(above); above = parentOf.get(above) ?? '') {
      passed.add(above)
      const ancestor = kept.get(above)
      if (!ancestor) continue
      ancestor.descendantSeconds += seconds
      ancestor.descendantSpentSeconds += spentSeconds ?? 0
    }
  }
}
