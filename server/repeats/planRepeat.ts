import { followingRun } from '#common/automations/schedule.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'

export interface Planned {
  workspace: string
  rule: string
  /** The `next_run` of the rule: if that is another one by then, this one does not count any more. */
  run: string
}
export const repeatTask = job<Planned>('repeatTask')

type Rule = Records['RepeatRule']

/** When the next task comes, and whether there is one to come. */
export function findNextRun({ schedule, runs, occurs_on }: Rule, isCompleted: boolean) {
  const { frequency, timezone, interval, time, count, endDate } = schedule
  if (count && runs >= count) return { is_active: false, next_run: null }
  if (frequency !== 'AFTER_COMPLETION') {
    // The task that is there stands for the day on which it occurs.
    const next = followingRun(schedule, occurs_on)
    return { is_active: !!next, next_run: next?.at.toISOString() ?? null }
  }
  if (!isCompleted) return { is_active: true, next_run: null }
  const day = addDays(clockIn(timezone, new Date()).day, interval || 1)
  const isOver = !!endDate && day > endDate
  return { is_active: !isOver, next_run: isOver ? null : instantIn(timezone, day, time).toISOString() }
}

export async function planRepeat(c: Changing, { id, next_run, workspace_id }: RecordOf<'RepeatRule'>) {
  if (!next_run || !workspace_id) return
  await c.start(repeatTask, { workspace: workspace_id, rule: id, run: next_run }, { after: new Date(next_run) })
}

/** What repeats some days after its completion begins to wait with that, and stops if somebody opens the task again. */
export async function followCompletions(tasks: Followed[], c: Changing) {
  for (const workspace of new Set(tasks.map(({ workspaceId }) => workspaceId))) {
    const inside = c.systemIn(workspace)
    const changed = tasks.filter(({ workspaceId }) => workspaceId === workspace)
    const query = { task_id: changed.map(({ id }) => id), is_active: true }
    for (const rule of await inside.list('RepeatRule', { query, limit: 10_000 })) {
      if (rule.schedule.frequency !== 'AFTER_COMPLETION') continue
      const { is_completed } = await inside.get('Task', rule.task_id)
      if (!!is_completed === !!rule.next_run) continue
      await planRepeat(c, await inside.update('RepeatRule', rule.id, findNextRun(rule, !!is_completed)))
    }
  }
}
