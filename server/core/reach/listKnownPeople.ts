import { reachWithin } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import { listColleagues } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { type Caller, holds } from '#server/core/reach/callers.ts'
import { findCirclesOf, findPeople, findPeopleAround } from '#server/core/reach/people.ts'
import { readGrants, readPlaces } from '#server/core/reach/places.ts'

/** The places into which somebody gets, or in which a single record is open to them, with all that is around them. */
function placesAround({ reach, around }: Caller, opened: { place: string }[]) {
  const places = new Set<string>()
  for (let at of [...reach.keys(), ...opened.map(({ place }) => place)] as (string | null | undefined)[])
    for (; at && !places.has(at); at = around.get(at)) places.add(at)
  return places
}

type Asking = Pick<Reading, 'caller' | 'queries'>

/** The single records that are open to somebody since they are named there. */
async function findOpened({ caller, queries }: Asking) {
  const circles = await findCirclesOf(queries, caller)
  return circles
    .map(each => ({ ...each, home: caller.workspace, readers: null }))
    .filter(each => holds(caller, each, 'VIEW'))
}

/** All places in which something is open to the caller. */
export const findPlacesAround = async (c: Asking) => placesAround(c.caller, await findOpened(c))

/**
 * Whom the caller may know in their workspace: members know everybody. A guest knows who comes into a place that is open to them,
 * who is in a conversation with them, and who has written what they read or is assigned to it.
 */
export async function listKnownPeople({ caller, queries }: Asking): Promise<RecordOf<'User'>[]> {
  const people = await listColleagues(queries, caller.workspace)
  if (caller.isOwner || caller.standing) return people
  const open = [...caller.reach.keys()]
  const [places, grants, standings, met, opened] = await Promise.all([
    readPlaces(queries, caller.workspace),
    readGrants(queries, caller.workspace),
    findPeople(
      queries,
      people.map(({ id }) => id),
      caller.workspace,
    ),
    findPeopleAround(queries, caller, open),
    findOpened({ caller, queries }),
  ])
  for (const person of opened.flatMap(({ named }) => named)) met.add(person)
  const near = placesAround(caller, opened)
  const reachOf = reachWithin(
    places.filter(({ id }) => near.has(id)),
    grants.filter(({ place }) => near.has(place)),
  )
  return people.filter(({ id, email }, at) => {
    if (met.has(id) || met.has(email)) return true
    const standing = standings[at]
    if (!standing) return false
    const reach = reachOf({ ...standing, email })
    const person = { ...caller, ...standing, account: id, email, reach }
    return open.some(place => reach.has(place)) || opened.some(each => holds(person, each, 'VIEW'))
  })
}
