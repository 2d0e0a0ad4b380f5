import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { inviteExternalFormSigner as InviteExternalFormSigner } from '#common/forms/workflow/functions.ts'
import { findAccount, readAccount } from '#server/core/accounts/accounts.ts'
import { makeLink, openLink } from '#server/core/accounts/links.ts'
import { linkExpired } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Mail } from '#server/core/outside/mail.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { elementsOf, freeField } from '#server/forms/workflow/assignments.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { noSuchField, notCleared } from '#server/forms/workflow/errors.ts'
import { openClearances } from '#server/forms/workflow/office.ts'
import { takeOpenResponse } from '#server/forms/workflow/readers.ts'
import { mailSigner } from '#server/forms/workflow/tell.ts'
import { countNewcomers } from '#server/workspaces/shared/countNewcomers.ts'

/** What links are for by which people outside sign. They open "<workspace>/<assignment>", as long as that is there. */
const purpose = 'form-signature'

/** Their assignment is due when the link ends: then whoever has invited them hears of it. */
async function signingPath(c: Pick<Changing, 'queries' | 'systemIn'>, workspace: string, assignment: string) {
  const until = new Date(Date.now() + 30 * 24 * 3_600_000)
  await c.systemIn(workspace).update('FormAssignment', assignment, { due_at: until.toISOString() })
  return `/FormSubmission?signToken=${await makeLink(c.queries, purpose, `${workspace}/${assignment}`, until)}`
}

/**
 * What somebody outside is to sign. A link whose assignment was taken away, or whose letter is too secret for them by now, is like
 * any that does not work.
 */
export async function openSigningLink(c: Reading, token: string) {
  const [workspace, id] = (await openLink(c.queries, purpose, token)).split('/') as [string, string]
  if (await isSuspended(c.queries, workspace)) throw linkExpired()
  const asSystem = c.systemIn(workspace)
  const query = { id, status: ['PENDING', 'COMPLETED'] }
  const [assignment] = await asSystem.list('FormAssignment', { query, limit: 1 })
  if (!assignment?.response_id) throw linkExpired()
  const { correspondence } = await asSystem.get('FormResponse', assignment.response_id)
  const isCleared = await openClearances({ asSystem, caller: { workspace } })
  if (!isCleared(assignment.assignee_email, correspondence?.classification)) throw linkExpired()
  return { workspace, assignment, responseId: assignment.response_id }
}

export async function inviteExternalFormSigner(
  { responseId, field_id, email, name }: InputOf<typeof InviteExternalFormSigner>,
  c: Changing,
): Promise<AnswerOf<typeof InviteExternalFormSigner>> {
  const response = await takeOpenResponse(c, responseId)
  const element = (await elementsOf(c, response)).find(({ id }) => id === field_id)
  if (element?.type !== 'SIGNATURE') throw noSuchField()
  if (!(await openClearances(c))(email, response.correspondence?.classification)) throw notCleared(name)
  await freeField(c, responseId, field_id)
  const { id } = await c.asSystem.create('FormAssignment', {
    form_id: response.form_id,
    response_id: responseId,
    assignment_type: 'SIGNATURE',
    status: 'PENDING',
    assignee_email: email,
    assignee_name: name,
    assigned_by_email: c.caller.email,
    external_signer: true,
    field_id,
    field_label: element.label,
  })
  const { workspace } = c.caller
  await countNewcomers(c, workspace, { mails: 1 })
  await c.start(mailSigner, { workspace, assignment: id })
  return { signing_path: await signingPath(c, workspace, id) }
}

/** Nothing if somebody else signs by now. */
export async function writeToSigner(
  c: Changing,
  { workspace, assignment: id }: { workspace: string; assignment: string },
  address: string,
): Promise<Mail | undefined> {
  const inside = c.systemIn(workspace)
  const [assignment] = await inside.list('FormAssignment', { query: { id, status: 'PENDING' } })
  if (!assignment) return
  const { assignee_email: to, assigned_by_email = '', field_label = '', form_id } = assignment
  const [known, form] = await Promise.all([findAccount(c.queries, assigned_by_email), inside.get('Form', form_id)])
  const host = known && (await readAccount(c.queries, known.id))
  const language = host?.language_preference ?? 'en'
  const t = textIn(language)
  return {
    to,
    language,
    subject: t('Please sign “{0}”', form.name),
    text: t('{0} asks you to sign “{1}”', host?.full_name || assigned_by_email, field_label),
    link: { label: t('Read and sign'), address: address + (await signingPath(c, workspace, id)) },
  }
}
