import { addDays, type Day } from '#common/core/days.ts'
import type { classifyWorkHealth } from '#common/projects/workHealth.ts'
import type { Reading } from '#server/core/feature.ts'
import { has, isDueWithin, wasDueBefore } from '#server/planning/shared/taskConditions.ts'

type AlikeTasks = NonNullable<Parameters<typeof classifyWorkHealth>[0]['tasks']>[number]

/** The tasks of some lists as far as they say how well a project is, each time so many that are alike. */
export async function countForHealth(c: Pick<Reading, 'groups'>, lists: string[], today: Day): Promise<AlikeTasks[]> {
  if (!lists.length) return []
  const by = ['status', 'is_completed', 'is_closed'] as const
  const counts = { blocked: [{ ...has('blocker_count', '1', ''), isRange: true }] }
  const due = {
    overdue: addDays(today, -1),
    planned: today,
    unscheduled: null,
  }
  const groups = await c.groups(
    'Task',
    { query: { list_id: lists, is_archived: false } },
    {
      overdue: { by, counts, where: [wasDueBefore(today)] },
      planned: { by, counts, where: [isDueWithin(today, '')] },
      unscheduled: { by, counts, where: [has('due_date', '')] },
    },
  )
  const truth = (text: string) => (text ? text === 'true' : undefined)
  return (['overdue', 'planned', 'unscheduled'] as const).flatMap(when =>
    groups[when].flatMap(({ by: [status, is_completed, is_closed], count, counts: { blocked } }) => {
      const alike = {
        status,
        due_date: due[when],
        is_completed: truth(is_completed),
        is_closed: truth(is_closed),
      }
      return [
        { ...alike, blocker_count: 1, count: blocked },
        { ...alike, count: count - blocked },
      ].filter(({ count }) => count)
    }),
  )
}
