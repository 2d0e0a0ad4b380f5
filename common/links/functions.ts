import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { LinkKind } from '#common/links/taskLinks.ts'

export interface Unlinking {
  /** Either of the two. */
  task_id: string
  link_id: string
  kind: LinkKind
}

export const unlinkTasks = change<(input: Unlinking) => { id: string }>()

/** For links from before tasks had codes, which name the workspace and the number of the task in it. */
export const getTaskByNumber =
  read<(input: { workspace_id: string; task_number: number }) => { task: RecordOf<'Task'> }>()
