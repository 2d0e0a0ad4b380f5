import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { Language } from '#common/core/text/language.ts'
import { preview } from '#common/core/text/plainText.ts'
import type { Quoted } from '#common/inbox/records.ts'
import type { NotificationEvent } from '#common/notifications/settings.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { settleInboxItems } from '#server/inbox/shared/settleInboxItems.ts'
import { inEachLanguage, notify, type Words } from '#server/notifications/shared/notify.ts'

/** A notification says no more of what it is about. */
const LONGEST_LINE = 200

interface News {
  type: string
  event?: NotificationEvent
  title: Words
  message: Words
  quoted?: Quoted
  url: string
  /** What it asks for. Once that is done, nobody has to look at it any more. */
  group?: string
  /** The form asks for it, not whoever acts: it may ask them too. */
  isOfForm?: boolean
  metadata: Record<string, string>
}

/** By their addresses. Nobody hears of what they do themselves, but for what a rule or a form does in their name. */
export async function tell(
  c: Changing,
  emails: (string | null | undefined)[],
  { event = 'assignments', isOfForm = false, ...news }: News,
) {
  const isForAll = isOfForm || !!c.caller.cause?.rules?.length
  const others = [...new Set(emails)].filter(email => !!email && (isForAll || email !== c.caller.email)) as string[]
  const to = (await findPeople(c.queries, others)).map(({ id }) => id)
  if (to.length)
    await c.start(notify, {
      to,
      event,
      ...news,
      workspace: c.caller.workspace,
      ...(c.caller.email && { actor: c.caller.email }),
    })
}

/** What somebody was asked is done, or no longer asked: then `message` says what has become of it. */
export async function settle(c: Changing, email: string, group: string, message?: Record<Language, string>) {
  for (const { id: account } of await findPeople(c.queries, [email]))
    await c.start(settleInboxItems, { account, group, message })
}

/** The same where nobody has to do it any more. */
export const settleWithdrawn = (c: Changing, email: string, group: string) =>
  settle(
    c,
    email,
    group,
    inEachLanguage(language => textIn(language)('This was withdrawn. You need not do anything.')),
  )

/** The same where somebody else does it from now on. */
export async function settlePassedOn(
  c: Changing,
  before: string,
  group: string,
  { email, delegated_for }: { email: string; delegated_for?: string },
) {
  const who = await nameOf(c, email)
  const message = inEachLanguage(language => {
    const t = textIn(language)
    return delegated_for === before
      ? t('{0} takes care of this while you are away', who)
      : t('{0} takes care of this now', who)
  })
  await settle(c, before, group, message)
}

/** How people call somebody, by their address. */
export async function nameOf({ queries }: Pick<Changing, 'queries'>, email: string | null | undefined) {
  const [person] = email ? await findPeople(queries, [email]) : []
  return person?.full_name || email || ''
}

/** How people call whoever is acting. Nobody, if time itself has done it. */
export const callerName = (c: Pick<Changing, 'caller' | 'queries'>) => nameOf(c, c.caller.email)

export const responseAddress = (id: string) => `/FormResponseViewer?response_id=${id}`

/** Sends somebody outside the link by which they sign. */
export const mailSigner = job<{ workspace: string; assignment: string }>('mailFormSigner', { sends: 'mail' })

/** Asks somebody for what an assignment says. What the letter is about they read there, as long as they are cleared for it. */
export async function tellAssignee(c: Changing, assignment: RecordOf<'FormAssignment'>) {
  const { id, assignment_type, assignee_email, response_id, field_label = '', copy_scope } = assignment
  if (assignment.external_signer) return c.start(mailSigner, { workspace: c.caller.workspace, assignment: id })
  const { cause, email } = c.caller
  const [{ name: form }, caller] = await Promise.all([
    c.asSystem.get('Form', assignment.form_id),
    nameOf(c, email || assignment.assigned_by_email),
  ])
  // Nobody asks themselves: their rule does.
  const who = (assignee_email === email && cause?.ruleName) || caller
  const about = preview(assignment.instruction?.split('\n')[0], LONGEST_LINE)
  const isReferral = assignment_type === 'REFERRAL'
  await tell(c, [assignee_email], {
    type: isReferral ? 'FORM_REFERRAL' : assignment_type === 'FORM' ? 'FORM_REQUEST' : 'FORM_ASSIGNMENT',
    title: form,
    message: inEachLanguage(language => {
      const t = textIn(language)
      if (isReferral) return t('{0} refers a response to you', who)
      if (assignment_type === 'FORM') return joinFacts([t('{0} asks you to fill in this form', who), about])
      // The form itself asks for it, not whoever has sent it.
      if (!assignment.assigned_by_email)
        return assignment_type === 'SIGNATURE'
          ? t('Please sign “{0}”', field_label)
          : t('Please fill in “{0}”', field_label)
      if (assignment_type === 'SIGNATURE') return t('{0} asks you to sign “{1}”', who, field_label)
      return t('{0} asks you to fill in “{1}”', who, field_label)
    }),
    url: !isReferral
      ? `/FormSubmission?assignmentId=${id}`
      : copy_scope === 'SUMMARY'
        ? '/Inbox'
        : responseAddress(response_id!),
    group: id,
    isOfForm: !assignment.assigned_by_email,
    metadata: { form_id: assignment.form_id, assignment_id: id },
  })
}
