import type { Level } from '#common/access/reach.ts'
import type { Kind } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findNamed, openColleagues } from '#server/core/reach/colleagues.ts'

/**
 * A member who holds a record by now, for what goes on in their name. Mostly that is one of its own people; whoever is not may still reach all that
 * is around it, as admins do.
 */
export async function findHolder(c: Changing, email: string, [kind, id, level]: [Kind, string, Level]) {
  const { queries, caller } = c
  const named = await findNamed(queries, caller.workspace, email)
  if (!named || (await c.as(named).holds(kind, id, level))) return named
  const person = await (await openColleagues(queries, caller.workspace)).find(email)
  return person && (await c.as(person).holds(kind, id, level)) ? person : undefined
}
