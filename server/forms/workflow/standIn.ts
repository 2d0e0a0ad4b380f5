import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { type Reading, replaceIn } from '#server/core/feature.ts'
import { findPerson } from '#server/core/reach/people.ts'
import { type Inside, openClearances } from '#server/forms/workflow/office.ts'

/** Whoever sends a public form, or signs by a link, may be in another workspace, or in none. */
export const standIn = <C extends Reading>(c: C, workspace: string): C =>
  c.caller.workspace === workspace
    ? c
    : (replaceIn<Reading>(c, { asSystem: c.systemIn(workspace), caller: { ...c.caller, workspace } }) as C)

/** What somebody is to decide about. */
type Subject = Partial<Pick<RecordOf<'FormResponse'>, 'correspondence' | 'submitted_by'>>

/** Nobody decides about what they have sent themselves, nor about a letter that they are not cleared for. */
const mayDecide = async (c: Inside, email: string, { correspondence, submitted_by }: Subject) =>
  email !== submitted_by && (!correspondence || (await openClearances(c))(email, correspondence.classification))

/** The one whom a rule asks, as long as they are there and may decide. */
export async function findAsked(c: Inside, email: string, maker: string, subject: Subject = {}) {
  const [person] = await findPeople(c.queries, [email])
  const isThere = !email || (person && (await findPerson(c.queries, person.id, c.caller.workspace)))
  return isThere && (await mayDecide(c, email, subject)) ? email : findStandIn(c, maker, subject)
}

/**
 * Whoever made something decides about it in place of others, or the owner if they are not there any more or may not. Those who are back
 * as guests have nothing to decide.
 */
export async function findStandIn(c: Inside, maker: string, subject: Subject = {}) {
  const [person] = await findPeople(c.queries, [maker])
  const known = person && (await findPerson(c.queries, person.id, c.caller.workspace))
  const decides = known?.standing && (await mayDecide(c, maker, subject))
  return decides ? maker : (await c.asSystem.get('Workspace', c.caller.workspace)).owner_email
}
