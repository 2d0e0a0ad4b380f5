import type { Day } from '#common/core/days.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { WorkRelation } from '#common/planning/planningReport.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { Reading } from '#server/core/feature.ts'
import {
  isCompleted,
  isInUse,
  isOpen,
  isUrgent,
  type TaskCondition,
  wasDueBefore,
} from '#server/planning/shared/taskConditions.ts'
import type { TasksOfPerson } from '#server/planning/workReportFigures.ts'

interface Asked {
  relation: WorkRelation
  today: Day
  priorities: readonly TaskPriority[]
  /** Where there is still something to do. */
  inUse: TaskCondition[]
}

/** Who has which work: what they are assigned to, or with it all that they have made. */
export async function readWorkOfPeople(
  c: Pick<Reading, 'group' | 'groups'>,
  search: SearchOf<'Task'>,
  { relation, today, priorities, inUse }: Asked,
): Promise<TasksOfPerson[]> {
  const figures = {
    counts: { overdue: [wasDueBefore(today)], urgent: [isUrgent(priorities)] },
    sum: ['time_estimate_minutes'],
  } as const
  const toDo = [isOpen, isInUse, ...inUse]
  async function of(field: 'assignee_emails' | 'created_by') {
    const by = ['is_completed', 'is_archived', field] as const
    const { done, open } = await c.groups('Task', search, {
      done: { ...figures, by, where: [isCompleted] },
      open: { ...figures, by, where: toDo },
    })
    return [...done, ...open]
  }
  if (relation === 'assigned') return of('assignee_emails')

  // Who has made a task and is assigned to it has it only once.
  const twice = async (isDone: boolean, ...conditions: TaskCondition[]) => {
    const where = [...(search.where ?? []), ...conditions]
    const groups = await c.group('Task', { ...search, ...figures, where, by: ['created_by', 'assignee_emails'] })
    return groups.flatMap(({ by: [maker, assignee], count, counts, sum, numbers }): TasksOfPerson[] =>
      maker === assignee
        ? [
            {
              by: [String(isDone), 'false', assignee],
              count: -count,
              counts: { overdue: -counts.overdue, urgent: -counts.urgent },
              sum: { time_estimate_minutes: `-${sum.time_estimate_minutes}` },
              numbers: { time_estimate_minutes: -numbers.time_estimate_minutes },
            },
          ]
        : [],
    )
  }
  const parts = await Promise.all([
    of('assignee_emails'),
    of('created_by'),
    twice(true, isCompleted),
    twice(false, ...toDo),
  ])
  return parts.flat()
}
