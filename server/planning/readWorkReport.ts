import { hasPermission } from '#common/access/permissions.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { addDays } from '#common/core/days.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { WorkReport, WorkReportRequest } from '#common/planning/workReport.ts'
import { notPutAway, putAwayWithin } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { readLostTime } from '#server/planning/queries.ts'
import { readWorkList } from '#server/planning/readWorkList.ts'
import { readWorkOfPeople } from '#server/planning/readWorkOfPeople.ts'
import { findScope, lostTimeOf, readReportScopes } from '#server/planning/reportScopes.ts'
import { countTasks, withoutLeft } from '#server/planning/shared/countTasks.ts'
import { readAllPriorities } from '#server/planning/shared/readAllPriorities.ts'
import { readPlaces } from '#server/planning/shared/readPlaces.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import {
  countInUse,
  has,
  isDueWithin,
  isInUse,
  isOpen,
  isShared,
  isSharedOrOf,
  wasDueBefore,
} from '#server/planning/shared/taskConditions.ts'
import { countMembers, countProjects } from '#server/planning/workReportFigures.ts'

export async function readWorkReport(request: WorkReportRequest, c: Reading): Promise<WorkReport> {
  const { relation, include_subtasks, timeZone, page_key } = request
  const today = dayIn(timeZone)(new Date().toISOString())
  const scopes = await readReportScopes({}, c)
  const { scope, people, search: searched, countsClosed } = await findScope(request, relation, scopes, c)
  const me = normalizeEmail(c.caller.email)
  const where = [
    ...(searched.where ?? []),
    ...(people ? (people.length === 1 && people[0] === me ? [] : [isShared]) : [isSharedOrOf(me)]),
    ...(include_subtasks ? [] : [has('parent_task_id', '')]),
  ]
  const search = { ...searched, where }
  const inUse = notPutAway(putAwayWithin(scope.kind, await readPutAway(c)))
  const all = countsClosed ? c.asSystem : c
  const isWhole = hasPermission(c.caller.permissions, 'view_team_timesheets')

  const [priorities, { listNames }] = await Promise.all([readAllPriorities(c), readPlaces(c)])
  const tasks = all
    .group('Task', {
      ...search,
      by: ['is_completed', 'is_archived', 'list_id'],
      counts: countInUse(inUse, { overdue: [wasDueBefore(today)] }),
      sum: ['logged_seconds', 'tracked_time_minutes'],
      largest: ['record_revision'],
    })
    .then(withoutLeft)
  const readList = (offset: number) =>
    readWorkList(c, offset, { request, today, priorities, search, inUse, tasks, countsClosed, listNames })
  const [byList, byPerson, byDay, hours, expected, allLost] = await Promise.all([
    tasks,
    readWorkOfPeople(all, search, { relation, today, priorities, inUse }),
    all.group('Task', {
      ...search,
      where: [...where, isOpen, isInUse, ...inUse, isDueWithin(today, addDays(today, 6))],
      by: [{ day: 'due_date', timeZone: 'UTC' }],
    }),
    c.asSystem.group('TimeEntry', {
      query: { user_email: isWhole ? undefined : me },
      of: { field: 'task_id', kind: 'Task', ...search },
      by: ['user_email'],
      sum: ['duration_seconds'],
    }),
    readList(request.offset),
    readLostTime(c.queries, c.caller.workspace),
  ])
  const lost = allLost.filter(lostTimeOf({ scope, people }, scopes))

  // Whatever changes in the report changes this: then its pages no longer fit together.
  const last = byList
    .map(({ largest }) => largest.record_revision ?? '')
    .toSorted()
    .at(-1)
  const key = `${planningSum(byList.map(({ count }) => count))} ${last ?? ''}`
  const list = request.offset && page_key !== key ? await readList(0) : expected

  const maySeeHours = (email: string) => isWhole || email === me
  const hoursOf = new Map(hours.map(({ by: [email], sum }) => [email, Number(sum.duration_seconds)]))
  for (const { user_email, duration_seconds } of lost)
    if (maySeeHours(user_email)) hoursOf.set(user_email, (hoursOf.get(user_email) ?? 0) + duration_seconds)
  const secondsOf = (email: string) => (maySeeHours(email) ? (hoursOf.get(email) ?? 0) : null)
  return {
    ...list,
    scope,
    page_key: key,
    summary: countTasks(byList),
    // Everybody sees how much time a task has taken, but not whose it was.
    logged_seconds: people
      ? people.every(maySeeHours)
        ? planningSum(people.map(email => secondsOf(email) ?? 0))
        : null
      : planningSum([
          ...byList.map(({ sum }) => Number(sum.logged_seconds)),
          ...lost.map(({ duration_seconds }) => duration_seconds),
        ]),
    chart_members: countMembers(byPerson, { people, hoursOf, secondsOf }),
    projects: countProjects(byList, listNames),
    deadlines: Array.from({ length: 7 }, (_, at) => {
      const date = addDays(today, at)
      return { date, count: byDay.find(({ by: [day] }) => day === date)?.count ?? 0 }
    }),
  }
}
