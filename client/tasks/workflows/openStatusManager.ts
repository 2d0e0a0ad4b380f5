import type { StatusScope } from '#client/tasks/workflows/statusRows.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

interface Opened {
  scope: StatusScope
  /** What the space, the folder or the list is called. */
  name: string
  /** Is called with the key of a status that the person has added, as long as it was only one. */
  onAdd?: (status: string) => void
}

/** Opens the editor of statuses over any page. */
export const openStatusManager = createDialog<Opened>(() => import('#client/tasks/workflows/StatusManager.tsx'))
