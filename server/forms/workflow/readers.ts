import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { responseCorrected } from '#server/forms/workflow/errors.ts'
import { type Inside, openClearances } from '#server/forms/workflow/office.ts'
import { findStandIn, findThere } from '#server/forms/workflow/standIn.ts'

const all = { limit: 100_000 }

/** The response as it is now. Until this change is stored, nobody else acts on it. */
export async function takeResponse(c: Inside, id: string) {
  await waitForTurn(c.queries, `form response ${id}`)
  return c.asSystem.get('FormResponse', id)
}

/** The same for whoever wants to change something. What was corrected stays as it is. */
export async function takeOpenResponse(c: Inside, id: string) {
  const response = await takeResponse(c, id)
  if (response.corrected_by) throw responseCorrected()
  return response
}

/**
 * Lets those read a response whom it names: whoever has sent it, looks after its form or has asked for it, and the people who fill in,
 * approve or receive something of it, also after they have done so. Who is not cleared for a letter reads nothing of it. `former`: somebody who
 * works here no more. To them it closes, unless something of it waits for them. What they are asked as a guest they go on reading.
 */
export async function renewReaders(
  c: Inside,
  id: string,
  isCleared?: Awaited<ReturnType<typeof openClearances>>,
  former?: string,
) {
  const mayRead = isCleared ?? (await openClearances(c))
  const response = await takeResponse(c, id)
  const query = { response_id: id }
  const [form, assignments, approvals] = await Promise.all([
    c.asSystem.get('Form', response.form_id),
    c.asSystem.list('FormAssignment', { query, ...all }),
    c.asSystem.list('FormApproval', { query, ...all }),
  ])
  const clears = (email: string) => mayRead(email, response.correspondence?.classification)
  const given = assignments.filter(each => each.status !== 'CANCELLED')
  const whole = given.filter(each => each.copy_scope !== 'SUMMARY' && !each.external_signer)
  const concerned = new Set([
    ...whole.map(each => each.assignee_email),
    ...given.flatMap(each => (each.assignment_type === 'FORM' ? (each.assigned_by_email ?? []) : [])),
    ...approvals.map(each => each.reviewer_email),
  ])
  const asked = [
    ...whole.flatMap(each => (each.status === 'PENDING' ? each.assignee_email : [])),
    ...approvals.flatMap(each => (['QUEUED', 'PENDING'].includes(each.status) ? each.reviewer_email : [])),
  ]
  const reads = async (email: string, isAsked: boolean, hasRead: boolean) =>
    isAsked || (hasRead && email !== former) || !!(await findThere(c, email))?.standing
  const named: string[] = []
  for (const email of concerned)
    if (await reads(email, asked.includes(email), !!response.reader_emails?.includes(email))) named.push(email)
  const { submitted_by: sender = null } = response
  const reader_emails = [...new Set([...named, ...(sender ? [sender] : [])])].filter(clears).toSorted()
  const maker = await findStandIn(c, form.created_by)
  const manager_email = clears(maker) ? maker : null
  if (manager_email !== response.manager_email || String(reader_emails) !== String(response.reader_emails ?? []))
    await c.asSystem.update('FormResponse', id, { reader_emails, manager_email })
  // What colleagues say to each other about a response is not meant for its sender.
  const outsider = sender && sender !== manager_email && !named.includes(sender) ? sender : null
  for (const { id: assignment, assignment_type, copy_scope, assignee_email, ...before } of assignments) {
    const isOpen = () => reads(assignee_email, before.status === 'PENDING', !before.is_withheld)
    const is_withheld = copy_scope === 'SUMMARY' && !(clears(assignee_email) && (await isOpen()))
    const kept_from = assignment_type === 'REFERRAL' ? outsider : null
    if (is_withheld !== (before.is_withheld ?? false) || kept_from !== (before.kept_from ?? null))
      await c.asSystem.update('FormAssignment', assignment, { is_withheld, kept_from })
  }
}
