import type { StatusScope } from '#client/tasks/workflows/statusRows.ts'
import { createOpener } from '#client/ui/kit/createOpener.ts'

interface Opened {
  scope: StatusScope
  /** What the space, the folder or the list is called. */
  name: string
}

/** Opens the editor of statuses over any page. Null closes it. */
export const [openStatusManager, useOpenedStatusManager] = createOpener<Opened>()
