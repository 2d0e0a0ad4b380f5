import type { Changing, Follower } from '#server/core/feature.ts'
import { noteEvent } from '#server/documents/changeItems.ts'

const kinds = ['DocumentLibrary', 'DocumentFolder', 'DocumentEntry'] as const

/** Somebody is let into an item, gets further with it, or is left out. Its activity says so. */
export const followAccess: Follower<'EntityAccess'> = async (changes, c) => {
  const ids = [...new Set(changes.flatMap(({ parents }) => parents))]
  const given = await findGiven(
    c,
    changes.flatMap(({ id, action }) => (action === 'deleted' ? [] : id)),
  )
  for (const kind of kinds)
    for (const { id, ...item } of await c.asSystem.list(kind, { query: { id: ids }, limit: ids.length })) {
      if (kind === 'DocumentFolder' && !('is_shared' in item && item.is_shared))
        await c.asSystem.update(kind, id, { is_shared: true })
      if (!c.caller.cause?.isQuiet)
        await noteEvent(c, { kind, id }, given.has(id) ? 'ACCESS_CHANGED' : 'ACCESS_REVOKED')
    }
}

/** The items to which some of these grants let somebody in. Others keep people out. */
async function findGiven(c: Changing, id: string[]) {
  const grants = id.length ? await c.asSystem.list('EntityAccess', { query: { id }, limit: id.length }) : []
  return new Set(
    grants.flatMap(({ entity_id, access_level }) => (['DENY', 'NONE'].includes(access_level) ? [] : entity_id)),
  )
}
