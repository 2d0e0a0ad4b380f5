import { wakeAwaiting } from '#server/automations/queries.ts'
import { runRules } from '#server/automations/runner/jobs.ts'
import type { Follower } from '#server/core/feature.ts'

/** What a run waits for that goes on once a task is done. */
export const taskDone = (id: string) => `done ${id}`

/** Rules go on that wait for a task. They look for themselves whether it is still done by then. */
export const wakeForTasks: Follower<'Task'> = async (changes, c) => {
  const done = changes.flatMap(({ id, changed }) => (changed.is_completed?.to ? taskDone(id) : []))
  if (!done.length) return
  const woken = await wakeAwaiting(c.queries, done)
  for (const workspace of new Set(woken.map(run => run.workspace))) await c.start(runRules, { workspace })
}
