import type { Queries } from '#server/core/database/database.ts'
import { storeEvents } from '#server/core/live/events.ts'
import { everyone } from '#server/core/reach/people.ts'

/**
 * Tells the browsers that an account or its sessions have changed, through whichever server process they watch: those of
 * the person, and those in these workspaces, where colleagues show the name and picture. `changesAccess`: what the person reaches there is
 * worked out anew.
 */
export async function announceAccount(
  queries: Queries,
  account: string,
  workspaces: string[] = [],
  changesAccess = false,
) {
  const revision = new Date().toISOString()
  const changes = [account, ...workspaces].map(home => {
    const isOwn = home === account
    const where = { home, place: null, readers: isOwn ? null : [everyone] }
    const notice = {
      entity: 'User',
      action: 'updated',
      id: account,
      revision,
      workspaceId: isOwn ? null : home,
    } as const
    return { ...notice, ...where, before: where, read: 'VIEW', changesAccess: isOwn || changesAccess } as const
  })
  await storeEvents(queries.query, changes)
  await queries.query('notify event') // rare enough to do it right here
}
