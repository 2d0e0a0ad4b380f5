import { read } from '#common/core/functions.ts'
import type { Counts } from '#common/core/search.ts'
import type { estimateDayLoad } from '#common/tasks/focus.ts'
import type { countTasksByDueBucket } from '#common/tasks/taskStatusState.ts'

export interface WorkOverview {
  /** The caller's tasks by when they are due: those that they have made or are assigned to. */
  stats: ReturnType<typeof countTasksByDueBucket>
  /** How many open tasks they are assigned to. */
  assigned: number
  /** How full their day is, with what they are assigned to, and what they have made and given to nobody. */
  load: ReturnType<typeof estimateDayLoad>
  /** How many open tasks each list has, as far as the caller may see them. */
  openTasks: Counts
}

/** Counts the work of a workspace. `today` is the caller's day, such as "2024-05-01". */
export const getWorkOverview = read<(input: { today: string }) => WorkOverview>({ persistMs: 7 * 86_400_000 })
