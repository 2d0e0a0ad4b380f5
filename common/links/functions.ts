import { change } from '#common/core/functions.ts'
import type { LinkKind } from '#common/links/taskLinks.ts'

export interface Unlinking {
  /** Either of the two. */
  task_id: string
  link_id: string
  kind: LinkKind
}

export const unlinkTasks = change<(input: Unlinking) => { id: string }>()
