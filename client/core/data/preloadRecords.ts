import { recordStore } from '#client/core/data/records.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Kind } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'

/**
 * Reads records that a screen will probably show next, with the search that it will have then. They are kept up to date until the
 * function that it answers is called, and a while after that.
 */
export const preloadRecords = <K extends Kind>(
  entity: K,
  search: PageSearchOf<K>,
  workspaceId = getActiveWorkspaceId(),
) => recordStore.open(entity, search, workspaceId).subscribe(() => {})
