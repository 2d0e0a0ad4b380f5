import { normalizeEmail } from '#common/access/principals.ts'
import type { Day } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import { estimateMinutes } from '#common/planning/planningEffort.ts'
import type { WorkRelation } from '#common/planning/planningReport.ts'
import type { WorkReport } from '#common/planning/workReport.ts'
import type { Hours } from '#server/planning/reportScopes.ts'

type Task = RecordOf<'Task'>

export const dueOf = ({ due_date }: Task): Day => (due_date ?? '').slice(0, 10)
export const isUrgent = ({ priority }: Task) => ['high', 'urgent'].includes((priority ?? '').toLowerCase())

export const isOverdue = (task: Task, today: Day) => !task.is_completed && !!dueOf(task) && dueOf(task) < today

/** Time that was logged on it, and what it holds besides. */
export const spentOn = ({ logged_seconds = 0, tracked_time_minutes }: Task) =>
  logged_seconds + (tracked_time_minutes ?? 0) * 60

export function countTasks(tasks: readonly Task[], today: Day) {
  const completed = tasks.filter(({ is_completed }) => is_completed).length
  return { open: tasks.length - completed, overdue: tasks.filter(task => isOverdue(task, today)).length, completed }
}

/** By lists, those with the most tasks first. All that the reader may not see are one without a name. */
export function countProjects(
  tasks: readonly Task[],
  names: ReadonlyMap<string, string>,
  today: Day,
): WorkReport['projects'] {
  const groups = groupBy(tasks, ({ list_id }) => (list_id && names.has(list_id) ? list_id : ''))
  return [...groups]
    .toSorted(([, one], [, other]) => other.length - one.length)
    .map(([id, group]) => ({
      id,
      name: names.get(id) ?? '',
      ...countTasks(group, today),
      spent_seconds: planningSum(group.map(spentOn)),
    }))
}

interface Asked {
  relation: WorkRelation
  today: Day
  /** Whose work the report is about, or null for all who have some. */
  people: readonly string[] | null
  hours: readonly Hours[]
  /** Whether the reader may see the hours of somebody. */
  maySeeHours: (email: string) => boolean
}

/** What each person has to do and has done: those of whom the report is in their order, else those with the most first. */
export function countMembers(
  tasks: readonly Task[],
  { relation, today, people, hours, maySeeHours }: Asked,
): WorkReport['chart_members'] {
  const work = groupBy(tasks, ({ created_by, assignee_emails = [] }) =>
    relation === 'owned' ? normalizeEmail(created_by) : assignee_emails,
  )
  const logs = groupBy(hours, ({ user_email }) => user_email)
  const members = [...(people ?? new Set([...work.keys(), ...logs.keys()]))].map(email => {
    const own = work.get(email) ?? []
    const open = own.filter(({ is_completed }) => !is_completed)
    const estimates = open.map(estimateMinutes).filter(minutes => minutes !== null)
    const counts = countTasks(own, today)
    return {
      email,
      assigned_open: counts.open,
      assigned_overdue: counts.overdue,
      ...counts,
      high_priority: open.filter(isUrgent).length,
      estimated_minutes: planningSum(estimates),
      estimated_count: estimates.length,
      seconds: maySeeHours(email)
        ? planningSum((logs.get(email) ?? []).map(({ duration_seconds }) => duration_seconds))
        : null,
    }
  })
  return people ? members : members.toSorted((one, other) => other.open - one.open || other.overdue - one.overdue)
}
