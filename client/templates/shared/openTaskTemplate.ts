import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface NewTaskTemplate {
  /** What the template is made of. Without a task people write it down. */
  task?: RecordOf<'Task'>
}

/** Saves a task to begin others with. */
export const openTaskTemplate = createDialog<NewTaskTemplate>(
  () => import('#client/templates/saved/TaskTemplateDialog.tsx'),
)
