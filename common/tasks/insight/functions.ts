import type { Day } from '#common/core/days.ts'
import { read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { WorkloadReport } from '#common/tasks/insight/workload.ts'

/** How much of the work in a saved view falls to whom between two days. */
export const getWorkloadReport =
  read<(input: { view_id: string; from: Day; to: Day; with_closed: boolean }) => WorkloadReport>()

/** Something that was said about a task or done to it. */
export interface ActivityFeedItem {
  id: string
  createdAt: string
  /** By e-mail. */
  actor: string
  task: Pick<RecordOf<'Task'>, 'id' | 'title' | 'task_code' | 'list_id' | 'space_id' | 'personal_list'>
  /** What was changed at once. */
  changes?: RecordOf<'ActivityLog'>[]
  /** What was said, as it reads, and the comment to which it replies. */
  comment?: { text: string; root_comment_id?: string | null }
}

/** What has happened last to the tasks of a saved view, the newest first. */
export const getActivityFeed = read<(input: { view_id: string; limit: number }) => { items: ActivityFeedItem[] }>()
