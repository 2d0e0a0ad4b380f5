import type { RepeatRequest } from '#common/repeats/functions.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { repeatRuleConflict } from '#server/repeats/errors.ts'
import { findNextRun, planRepeat } from '#server/repeats/planRepeat.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

export async function manageRepeatRule({ taskId, schedule, version, action }: RepeatRequest, c: Changing) {
  const task = await c.get('Task', taskId)
  if (!taskCapabilities(task, await standingOn(c, taskId)).canEdit) throw forbidden()
  // Of two first ones in the same moment, each would make tasks.
  await waitForTurn(c.queries, `repeating ${taskId}`)
  const [earlier] = await c.asSystem.list('RepeatRule', { query: { task_id: taskId }, limit: 1 })
  if (earlier && earlier.version !== version) throw repeatRuleConflict()

  // Who changes how a series goes on leaves the task that is there in its place.
  const { occurs_on, planned_at } = earlier?.is_active
    ? earlier
    : { occurs_on: schedule.startDate, planned_at: new Date().toISOString() }
  const wanted = {
    task_id: taskId,
    version: (earlier?.version ?? 0) + 1,
    schedule,
    user_email: c.caller.email,
    occurs_on,
    planned_at,
    // Another number counts from now on.
    runs: earlier?.is_active && earlier.schedule.count === schedule.count ? earlier.runs : 0,
    is_active: false,
    next_run: null,
  }
  const stored = { ...wanted, ...(action !== 'disable' && findNextRun(wanted, !!task.is_completed)) }
  const rule = earlier
    ? await c.asSystem.update('RepeatRule', earlier.id, stored)
    : await c.asSystem.create('RepeatRule', stored)
  await planRepeat(c, rule)
  return { rule }
}
