import type { RecordOf } from '#common/core/records.ts'
import { whoActsFor } from '#common/forms/workflow/referrals.ts'
import { type Changing, type Reading, replaceIn } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findNamed } from '#server/core/reach/colleagues.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import { withGuests } from '#server/core/reach/people.ts'
import { findOffice, type Inside, openClearances } from '#server/forms/workflow/office.ts'
import { findOrganization } from '#server/office/shared/organization.ts'

/** Whoever sends a public form, or signs by a link, may be in another workspace, or in none. */
export const standIn = <C extends Reading>(c: C, workspace: string): C =>
  c.caller.workspace === workspace
    ? c
    : (replaceIn<Reading>(c, { asSystem: c.systemIn(workspace), caller: { ...c.caller, workspace } }) as C)

/** The same for what they send. That names no author: their address would outlast them. */
export const storeFor = (c: Changing, workspace: string, account = c.caller.account) =>
  replaceIn(standIn(c, workspace), { asSystem: c.as({ ...systemOf(workspace), account }).asSystem })

/** What somebody is to decide about. */
interface Subject extends Partial<Pick<RecordOf<'FormResponse'>, 'correspondence' | 'submitted_by'>> {
  /** Who decides the other steps: two approvals are two people's. */
  others?: readonly string[]
}

/** Nobody decides about what they have sent themselves, nor about a letter that they are not cleared for. */
const mayDecide = async (c: Inside, email: string, { correspondence, submitted_by }: Subject) =>
  email !== submitted_by && (!correspondence || (await openClearances(c))(email, correspondence.classification))

/** Whoever has nothing but their email in the workspace opens no forms. */
export const opensForms = (person: { principals: readonly string[] } | null | undefined) =>
  !!person?.principals.includes(withGuests)

export async function findThere(c: Inside, email: string) {
  const person = await findNamed(c.queries, c.caller.workspace, email)
  return opensForms(person) ? person : undefined
}

/** Whether something can wait for them: they are there, and may decide. */
export const mayBeAsked = async (c: Inside, email: string, subject: Subject) =>
  (!email || !!(await findThere(c, email))) && (await mayDecide(c, email, subject))

/** The one whom a rule asks, as long as that can be. */
export const findAsked = async (c: Inside, email: string, maker: string, subject: Subject = {}) =>
  (await mayBeAsked(c, email, subject)) ? email : findStandIn(c, maker, subject)

/** Those who are back as guests have nothing to decide. */
export async function canStandIn(c: Inside, email: string, subject: Subject) {
  if (subject.others?.includes(email)) return false
  const person = await findThere(c, email)
  return !!person?.standing && mayDecide(c, email, subject)
}

/**
 * Whoever made something decides about it in place of others. If they are not there any more or may not, the owner does, else whoever leads
 * Systems and Procedures or manages the workspace. It comes back to the owner where nobody else is above them.
 */
export async function findStandIn(c: Inside, maker: string, subject: Subject = {}) {
  if (await canStandIn(c, maker, subject)) return maker
  const { workspace } = c.caller
  const { owner_email } = await c.asSystem.get('Workspace', workspace)
  if (!subject.submitted_by && !subject.others?.includes(owner_email)) return owner_email
  for (const email of [owner_email, (await findOrganization(c))?.head_email])
    if (email && (await canStandIn(c, email, subject))) return email
  for (const { email, standing } of await listMembers(c.queries, workspace))
    if (standing === 'MANAGE' && (await canStandIn(c, email, subject))) return email
  return owner_email
}

/** Who decides the other steps about the same response. */
export const findOthers = async (c: Inside, response_id: string, id?: string) =>
  (await c.asSystem.list('FormApproval', { query: { response_id }, limit: 100_000 })).flatMap(other =>
    other.id === id || other.status === 'CANCELLED' ? [] : other.reviewer_email,
  )

/** Who decides right now in place of somebody who is away. If their substitute may not, it waits for them. */
export async function findActing(c: Inside, email: string, subject: Subject) {
  const acting = whoActsFor(email, (await findOffice(c))?.substitutes ?? [], new Date())
  if (acting === email || !(await canStandIn(c, acting, subject))) return { reviewer_email: email }
  return { reviewer_email: acting, delegated_for: email }
}
