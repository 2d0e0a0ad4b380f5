import { goOnAll } from '#server/automations/shared/goOnAll.ts'
import type { Follower } from '#server/core/feature.ts'

/** What a run waits for that goes on once a task is done. */
export const taskDone = (id: string) => `done ${id}`

/** Rules go on that wait for a task. They look for themselves whether it is still done by then. */
export const wakeForTasks: Follower<'Task'> = (changes, c) =>
  goOnAll(
    c,
    changes.flatMap(({ id, changed }) => (changed.is_completed?.to ? taskDone(id) : [])),
  )
