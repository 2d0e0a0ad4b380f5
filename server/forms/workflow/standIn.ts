import { findPeople } from '#server/core/accounts/accounts.ts'
import { type Reading, replaceIn } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'
import type { Inside } from '#server/forms/workflow/office.ts'

/** Whoever sends a public form, or signs by a link, may be in another workspace, or in none. */
export const standIn = <C extends Reading>(c: C, workspace: string): C =>
  c.caller.workspace === workspace
    ? c
    : (replaceIn<Reading>(c, { asSystem: c.systemIn(workspace), caller: { ...c.caller, workspace } }) as C)

/** The one whom a rule asks, as long as they are there. */
export async function findAsked(c: Inside, email: string, maker: string) {
  const [person] = await findPeople(c.queries, [email])
  const isThere = !email || (person && (await findPerson(c.queries, person.id, c.caller.workspace)))
  return isThere ? email : findStandIn(c, maker)
}

/**
 * Whoever made something decides about it in place of others, or the owner if they are not there any more. Those who are back as guests
 * have nothing to decide.
 */
export async function findStandIn(c: Inside, maker: string) {
  const [person] = await findPeople(c.queries, [maker])
  const known = person && (await findPerson(c.queries, person.id, c.caller.workspace))
  return known?.standing ? maker : (await c.asSystem.get('Workspace', c.caller.workspace)).owner_email
}
