import type { PriorityScope } from '#client/tasks/workflows/priorities/savePriorities.ts'
import { createOpener } from '#client/ui/kit/createOpener.ts'

interface Opened {
  scope: PriorityScope
  /** What the workspace, the space or the list is called. */
  name: string
}

/** Opens the editor of priorities over any page. Null closes it. */
export const [openTaskPriorityManager, useOpenedPriorityManager] = createOpener<Opened>()
