import { normalizeEmail } from '#common/access/principals.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import { buildWorkInsightRows, type WorkBucket } from '#common/dashboards/figures/dashboardInsights.ts'
import type {
  DueFigures,
  StatusFigure,
  WorkFigures,
  WorkFiguresRequest,
} from '#common/dashboards/figures/workFigures.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { countReopened } from '#server/planning/countReopened.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { countTasks, isDone, isOpenWork, type Tasks, withoutLeft } from '#server/planning/shared/countTasks.ts'
import { readPlaces } from '#server/planning/shared/readPlaces.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import { seesAllWork } from '#server/planning/shared/seesAllWork.ts'
import {
  countInUse,
  has,
  isDueWithin,
  isInUse,
  isOpen,
  isOwnWork,
  type TaskCondition,
  wasDueBefore,
} from '#server/planning/shared/taskConditions.ts'

const DAYS = 7
const MOST_PEOPLE = 8
/** Days without a change after which open work is quiet. */
const QUIET = [7, 14, 30] as const

/** Every open dashboard asks for all of this now and then: whoever saves something finds a connection free. */
const inLine = fewOfEach(4)

/** How the work stands: all that somebody may open, or for most people their own. */
export async function readWorkFigures(
  { timeZone, project }: WorkFiguresRequest,
  c: Reading,
  conditions: TaskCondition[] = [],
): Promise<WorkFigures> {
  const workspace_wide = seesAllWork(c)
  const dayOf = dayIn(timeZone)
  const now = new Date()
  const today = dayOf(now.toISOString())
  const [last, firstDay] = [addDays(today, DAYS - 1), addDays(today, 1 - DAYS)]
  const since = instantIn(timeZone, firstDay, '00:00').toISOString()
  const own = isOwnWork(normalizeEmail(c.caller.email))
  const inUse = project ? [] : notPutAway(await readPutAway(c))
  const daysOf = (field: 'created_date' | 'updated_date' | 'completed_at') => ({
    where: [{ ...has(field, since, ''), isRange: true }],
    by: ['is_completed', 'is_archived', { day: field, timeZone }] as const,
    counts: { inUse },
  })

  const search = {
    query: { list_id: project || undefined },
    where: [...(workspace_wide ? [] : [own]), ...conditions],
  }
  const [groups, again, places] = await inLine(c.caller.account, () =>
    Promise.all([
      c.groups('Task', search, {
        lists: {
          by: ['is_completed', 'is_archived', 'list_id'],
          counts: countInUse(inUse, { ...dueOn(today), unassigned: [has('assignee_emails', '')], ...quietAt(now) }),
        },
        statuses: { by: ['is_completed', 'is_archived', 'status'], counts: { inUse } },
        mine: { where: [own], by: ['is_completed', 'is_archived', 'status'], counts: countInUse(inUse, dueOn(today)) },
        priorities: { where: [isOpen, isInUse, ...inUse], by: ['priority'] },
        people: { where: [isOpen, isInUse, ...inUse], by: ['assignee_emails'], limit: MOST_PEOPLE },
        days: {
          where: [isOpen, isInUse, ...inUse, isDueWithin(today, last)],
          by: [{ day: 'due_date', timeZone: 'UTC' }],
        },
        created: daysOf('created_date'),
        updated: daysOf('updated_date'),
        completed: daysOf('completed_at'),
      }),
      countReopened(c, { ...search, where: [...search.where, ...inUse] }, { since, timeZone }),
      readPlaces(c),
    ]),
  )
  const work = {
    ...groups,
    lists: withoutLeft(groups.lists),
    statuses: withoutLeft(groups.statuses),
    mine: withoutLeft(groups.mine),
    created: withoutLeft(groups.created),
    updated: withoutLeft(groups.updated),
    completed: withoutLeft(groups.completed),
  }
  const on = (groups: readonly { by: readonly string[]; count: number }[], day: Day) =>
    planningSum(groups.map(({ by, count }) => (by.at(-1) === day ? count : 0)))
  const isWork = (tasks: Tasks) => isOpenWork(tasks) || isDone(tasks)
  const sumQuiet = (name: 'quiet0' | 'quiet1' | 'quiet2') =>
    planningSum(work.lists.filter(isOpenWork).map(({ counts }) => counts[name]))
  const week = (from: Day) => Array.from({ length: DAYS }, (_, at) => addDays(from, at))

  return {
    today,
    workspace_wide,
    due: countDue(work.lists),
    personalDue: countDue(work.mine),
    completed: countTasks(work.lists).completed,
    statuses: countStatuses(work.statuses),
    myStatuses: countStatuses(work.mine),
    priorities: work.priorities.map(({ by: [priority], count }) => ({ priority, count })),
    people: work.people.map(({ by: [email], count }) => ({ email, count })),
    quiet: [sumQuiet('quiet0'), sumQuiet('quiet1'), sumQuiet('quiet2')],
    days: week(today).map(day => ({ day, due: on(work.days, day) })),
    trend: week(firstDay).map(day => ({
      day,
      created: on(work.created.filter(isWork), day),
      completed: on(work.completed, day) + on(again, day),
      updated: on(work.updated.filter(isWork), day),
    })),
    places: countPlaces(work.lists, places),
  }
}

const dueOn = (today: Day) => ({
  overdue: [wasDueBefore(today)],
  dueToday: [isDueWithin(today, today)],
  soon: [isDueWithin(today, addDays(today, DAYS - 1))],
  unscheduled: [has('due_date', '')],
})

function quietAt(now: Date) {
  const isQuiet = (at: number): TaskCondition[] => {
    const since = new Date(now.getTime() - QUIET[at]! * 86_400_000).toISOString()
    return [{ ...has('updated_date', '', since), isRange: true }]
  }
  return { quiet0: isQuiet(0), quiet1: isQuiet(1), quiet2: isQuiet(2) }
}

type Due = keyof ReturnType<typeof dueOn>
type TasksByDue = Tasks & { counts: Record<Due, number> }

function countDue(tasks: readonly TasksByDue[]): DueFigures {
  const open = tasks.filter(isOpenWork)
  const sum = (name: Due) => planningSum(open.map(({ counts }) => counts[name]))
  const [overdue, today, soon, unscheduled] = [sum('overdue'), sum('dueToday'), sum('soon'), sum('unscheduled')]
  return {
    overdue,
    today,
    soon: soon - today,
    later: countTasks(open).open - overdue - soon - unscheduled,
    unscheduled,
  }
}

const countStatuses = (tasks: readonly Tasks[]): StatusFigure[] =>
  [...groupBy(tasks, ({ by: [, , status] }) => status)]
    .map(([status, alike]) => ({ status, ...countTasks(alike) }))
    .filter(({ open, completed }) => open + completed)
    .map(({ status, open, completed }) => ({ status, open, completed }))

type TasksOfList = TasksByDue & { counts: { unassigned: number } }

function countPlaces(
  tasks: readonly TasksOfList[],
  { listNames, spaceNames, spaceOf }: Awaited<ReturnType<typeof readPlaces>>,
) {
  const bucketsBy = (placeOf: (list: string) => string, nameOf: ReadonlyMap<string, string>) =>
    [...groupBy(tasks, ({ by: [, , list] }) => placeOf(list))].map(([id, group]): WorkBucket => {
      const open = group.filter(isOpenWork)
      const sum = (name: Due | 'unassigned') => planningSum(open.map(({ counts }) => counts[name]))
      const [all, overdue, soon] = [countTasks(open).open, sum('overdue'), sum('soon')]
      return {
        id,
        name: nameOf.get(id) ?? '',
        open: all,
        completed: countTasks(group).completed,
        overdue,
        soon,
        otherOpen: all - overdue - soon,
        dueToday: sum('dueToday'),
        unscheduled: sum('unscheduled'),
        unassigned: sum('unassigned'),
      }
    })
  return buildWorkInsightRows(
    bucketsBy(list => spaceOf.get(list) ?? '', spaceNames),
    bucketsBy(list => (listNames.has(list) ? list : ''), listNames),
  )
}
