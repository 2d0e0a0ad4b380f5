import { z } from 'zod'
import type { Day } from '#common/core/days.ts'
import type { SearchOf } from '#common/core/search.ts'
import * as functions from '#common/home/functions.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import { describeDayLoad, sumEstimates } from '#common/tasks/focus.ts'
import { member } from '#server/core/access.ts'
import { feature, type Reading } from '#server/core/feature.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { findRoutedTasks } from '#server/interactions/shared/findRoutedTasks.ts'
import { readAllPriorities } from '#server/planning/shared/readAllPriorities.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'
import {
  countInUse,
  has,
  isDueWithin,
  isInUse,
  isOpen,
  not,
  type TaskCondition,
  wasDueBefore,
} from '#server/planning/shared/taskConditions.ts'

/** Every open page asks for these numbers now and then: they leave database connections to whoever saves something. */
const inLine = fewOfEach(3)

export default feature(functions, f => {
  f.record('PersonalGoal', {
    home: 'person',
    fields: {
      title: z.string().trim().min(1).max(500),
      owner_email: z.string().trim().toLowerCase(),
      progress: z.number().min(0).max(100),
      status: z.enum(['active', 'done']),
    },
  })

  f.function('getWorkOverview', { input: { today: z.iso.date() }, access: member }, async ({ today }, c) => {
    const { email } = c.caller
    const [putAway, routed] = await Promise.all([readPutAway(c), findRoutedTasks(c)])
    const inUse = notPutAway(putAway)
    const theirs = routed.length
      ? { where: [has(['assignee_emails', 'id'], email, ...routed)] }
      : { query: { assignee_emails: email as never } }
    const others = [not(has('assignee_emails', email)), ...(routed.length ? [not(has('id', ...routed))] : [])]
    const [assigned, made, openTasks] = await inLine(c.caller.account, () =>
      Promise.all([
        countOwn(c.withPartners, theirs, inUse, today),
        countOwn(c.withPartners, { query: { created_by: email }, where: others }, inUse, today),
        c.countOpen('Task'),
      ]),
    )
    const stats = { ...assigned.stats }
    for (const name of Object.keys(stats) as (keyof typeof stats)[]) stats[name] += made.stats[name]
    // Whoever plans the work of others has made tasks that are not theirs to do.
    const toDo = [...assigned.due, ...made.due.filter(({ isGiven }) => !isGiven)]
    return {
      stats,
      assigned: assigned.stats.total,
      load: describeDayLoad({
        tasks: planningSum(toDo.map(({ count }) => count)),
        plannedMinutes: toDo.length ? sumEstimates(toDo, await readAllPriorities(c)) : 0,
      }),
      openTasks,
    }
  })
})

/** Some of a person's tasks by when they are due, and what of it their day holds. */
async function countOwn(
  c: Pick<Reading, 'groups'>,
  { query, where = [] }: { query?: SearchOf<'Task'>['query']; where?: TaskCondition[] },
  inUse: TaskCondition[],
  today: Day,
) {
  const { all, due } = await c.groups(
    'Task',
    { query, where: [...where, isInUse] },
    {
      all: {
        by: ['is_completed'],
        counts: countInUse(inUse, {
          overdue: [wasDueBefore(today)],
          today: [isDueWithin(today, today)],
          unscheduled: [has('due_date', '')],
        }),
      },
      due: {
        where: [isOpen, ...inUse, not(has('is_closed', 'true')), isDueWithin('', today)],
        by: ['priority', 'time_estimate_minutes', 'assignee_email'],
      },
    },
  )
  const [done, open] = [
    all.filter(({ by: [isDone] }) => isDone === 'true'),
    all.filter(({ by: [isDone] }) => isDone !== 'true'),
  ]
  const sum = (name: 'overdue' | 'today' | 'unscheduled' | 'inUse') =>
    planningSum(open.map(({ counts }) => counts[name]))
  const total = sum('inUse')
  const [overdue, isToday, unscheduled] = [sum('overdue'), sum('today'), sum('unscheduled')]
  return {
    stats: {
      today: isToday,
      overdue,
      next: total - overdue - isToday - unscheduled,
      unscheduled,
      total,
      completed: planningSum(done.map(({ count }) => count)),
    },
    due: due.map(({ by: [priority, minutes, assignee], count }) => ({
      priority,
      time_estimate_minutes: Number(minutes),
      isGiven: !!assignee,
      count,
    })),
  }
}
