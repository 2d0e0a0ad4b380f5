import type { StatusScope } from '#client/tasks/workflows/statusRows.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

interface Opened {
  scope: StatusScope
  /** What the space, the folder or the list is called. */
  name: string
}

/** Opens the editor of statuses over any page. */
export const openStatusManager = createDialog<Opened>(() => import('#client/tasks/shared/StatusManager.tsx'))
