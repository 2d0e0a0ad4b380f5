import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { TaskFields } from '#common/tasks/records.ts'

export interface TemplateSelection {
  workspaceId: string
  /** Which list gets the new task. */
  listId?: string
  /** For a task that is already being written: it takes over what the template says, and nothing is created. */
  onApplyDraft?: (values: Partial<TaskFields>) => void
}

/** Lets people choose with which template a task begins. */
export const openTemplateSelector = createDialog<TemplateSelection>(
  () => import('#client/templates/saved/TemplateSelector.tsx'),
)
