import { LONGEST_STRETCH_MS } from '#common/attendance/longestStretch.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/time/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { outside } from '#server/core/reach/callers.ts'
import { placeOf, storeTimeEntry } from '#server/time/timeEntries.ts'

/** Whoever starts the same task again, as in a second tab, goes on with it. */
export async function startTimer({ task_id, is_billable = true }: InputOf<typeof functions.startTimer>, c: Changing) {
  const running = await findOwnTimer(c)
  if (running?.task_id === task_id && !isForgotten(running)) return { active: running }
  const { forgotten } = await finish(c, running)
  const task = await c.get('Task', task_id)
  const { title: task_title, task_number } = task
  const start_at = new Date().toISOString()
  const timer = { task_id, task_title, task_number, is_billable, start_at, ...placeOf(task) }
  return { active: await c.asSystem.create('RunningTimer', timer), forgotten }
}

export const stopTimer = async (_: object, c: Changing) => finish(c, await findOwnTimer(c))

const isForgotten = ({ start_at }: RecordOf<'RunningTimer'>) => Date.now() - Date.parse(start_at) > LONGEST_STRETCH_MS

/** Two tabs may start or stop at once: each of them sees what the other has done. */
async function findOwnTimer(c: Changing) {
  await waitForTurn(c.queries, `timer of ${c.caller.account} in ${c.caller.workspace}`)
  const [running] = await c.asSystem.list('RunningTimer', { limit: 1 })
  return running
}

/** Those to whom the tasks of a workspace are closed have no way left to stop their timer there. */
export async function stopTimersOf(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const { workspace } = c.caller
  for (const { user_id, user_email } of members)
    if (user_id) await stopTimer({}, c.as({ ...outside(user_id, user_email), workspace }))
}

async function finish(c: Changing, running?: RecordOf<'RunningTimer'>): Promise<AnswerOf<typeof functions.stopTimer>> {
  if (!running) return { entry: null }
  const { id, task_id, start_at, is_billable, list_id, space_id, is_personal } = running
  await c.asSystem.remove('RunningTimer', id)
  // How long it really was, only the person can say.
  if (isForgotten(running)) return { entry: null, forgotten: running }
  const end_at = new Date().toISOString()
  // Somebody who stops at once has pressed the wrong button.
  if (Date.parse(end_at) - Date.parse(start_at) < 1000) return { entry: null }
  // The task may have been deleted since.
  const place = { list_id, space_id, is_personal }
  return { entry: await storeTimeEntry(c, { task_id, start_at, end_at, is_billable, ...place, source: 'timer' }) }
}
