import { createOpener } from '#client/ui/kit/createOpener.ts'
import type { TagScope } from '#common/workflows/functions.ts'

interface Opened {
  scope: TagScope
  /** What the space or the list is called. */
  name: string
}

/** Opens the editor of tags over any page. Null closes it. */
export const [openTagManager, useOpenedTagManager] = createOpener<Opened>()
