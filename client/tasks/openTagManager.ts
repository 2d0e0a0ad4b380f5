import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { TagScope } from '#common/workflows/functions.ts'

interface Opened {
  scope: TagScope
  /** What the space or the list is called. */
  name: string
}

/** Opens the editor of tags over any page. */
export const openTagManager = createDialog<Opened>(() => import('#client/tasks/TagManager.tsx'))
