import type { PriorityScope } from '#client/tasks/workflows/priorities/savePriorities.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Those of the person's own list. */
export const PERSONAL_PRIORITIES: PriorityScope = { type: 'personal', id: 'personal-list' }

interface Opened {
  scope: PriorityScope
  /** What the workspace, the space or the list is called. */
  name: string
}

/** Opens the editor of priorities over any page. */
export const openTaskPriorityManager = createDialog<Opened>(() => import('#client/tasks/TaskPriorityManager.tsx'))
