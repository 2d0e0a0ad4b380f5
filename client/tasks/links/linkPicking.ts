import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface LinkedFrom {
  task: RecordOf<'Task'>
  /** Shows where the new link stands. */
  onLink: () => void
}

/** Asks for another task to link one with. */
export const openLinkPicker = createDialog<LinkedFrom>(() => import('#client/tasks/links/LinkTaskDialog.tsx'))

/** Shows what a task waits for, and what waits for it. */
export const openTaskDependencies = createDialog<{ task: RecordOf<'Task'> }>(
  () => import('#client/tasks/links/TaskDependencyPanel.tsx'),
)
