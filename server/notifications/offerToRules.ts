import { normalizeEmails } from '#common/access/principals.ts'
import { defaultResourcePath } from '#common/access/sharing.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { findPresent } from '#server/automations/shared/findPresent.ts'
import { type Around, offerStep } from '#server/automations/shared/steps.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { wrongInput } from '#server/core/errors.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { withoutLeavers } from '#server/core/reach/withoutLeavers.ts'
import { sendFromMailbox } from '#server/email/shared/sendFromMailbox.ts'
import { textIn } from '#server/notifications/copy.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'
import { openReaders } from '#server/tasks/shared/openTelling.ts'

/** Those of them who may hear of it: the readers of the task, or everybody in the workspace if there is none. */
async function findHearers({ c, task }: Around, emails: readonly string[]) {
  if (task) return (await openReaders(c, c.caller.account, task))(emails)
  const { find } = await openColleagues(c.queries, c.caller.workspace)
  return (await Promise.all(emails.map(find))).flatMap(person => (person && !person.isPartner ? person.account : []))
}

const toPerson = (label: string) => ({ type: 'person', label })
interface Told {
  message?: string
  affected?: ReturnType<typeof toPerson>[]
}

/** What those read who may open that of which the event tells. */
async function findNews({ c, about, event }: Around, hearers: string[], people: readonly unknown[], message: string) {
  if (!about?.url) return
  const { id, kind } = about
  const record = { id, workspace_id: c.caller.workspace }
  const readers = await (await openReaders(c, c.caller.account, record, kind))(normalizeEmails(people))
  const quoted = kind === 'ChatMessage' || kind === 'CrmRecord' ? { entity: kind, id } : undefined
  return {
    to: hearers.filter(account => readers.includes(account)),
    url: about.url,
    message: joinFacts([message.trim(), quoted ? QUOTE : event.context.title]),
    quoted,
  }
}

async function tell(
  around: Around,
  people: readonly (string | null | undefined)[],
  message = '',
  more: Partial<Telling> = {},
): Promise<Told> {
  const { c, task, rule } = around
  const to = await findHearers(around, normalizeEmails(people))
  if (!to.length) return { message: 'There is nobody to tell.' }
  const telling = {
    event: 'reminders',
    type: 'AUTOMATION_NOTICE',
    title: task?.title ?? rule.name,
    message: message.trim() || inEachLanguage(language => textIn(language)('Automation: {0}', rule.name)),
    url: task ? defaultResourcePath('Task', task.id) : '/Inbox',
    workspace: c.caller.workspace,
    ...(task && { task: task.id }),
    ...more,
  } as const
  const news = task ? undefined : await findNews(around, to, people, message)
  const others = to.filter(account => !news?.to.includes(account))
  if (news?.to.length) await c.start(notify, { ...telling, ...news })
  if (others.length) await c.start(notify, { ...telling, to: others })
  const told = await findPeople(c.queries, normalizeEmails(people))
  return { affected: told.map(({ email, full_name }) => toPerson(full_name || email)) }
}

function readPeople(text: string) {
  const people = text.split(/[\s,;]+/).filter(Boolean)
  if (!people.length) throw wrongInput('Choose at least one recipient.')
  return people
}

offerStep({ type: 'notify_assignee', run: (_, around) => tell(around, around.task?.assignee_emails ?? []) })
offerStep({ type: 'notify_followers', run: (_, around) => tell(around, around.task?.followers ?? []) })
offerStep({ type: 'notify_creator', run: (_, around) => tell(around, [around.task?.created_by]) })
offerStep({
  type: 'notify_people',
  async run({ emailsText = '', message }, around) {
    return tell(around, await findPresent(around.c, readPeople(emailsText), withoutLeavers), message)
  },
})
// From our own address nobody writes to strangers: those hear from a mailbox of the rule's person.
offerStep({
  type: 'send_email',
  async run({ emailsText = '', subject, message = '' }, around) {
    const { c, task, rule } = around
    const own = subject?.trim()
    const title = own || task?.title || rule.name
    const people = await findPresent(c, readPeople(emailsText), withoutLeavers)
    const { find } = await openColleagues(c.queries, c.caller.workspace)
    const known = await Promise.all(people.map(find))
    const outside = people.filter((_, at) => !known[at])
    if (outside.length) await sendFromMailbox(c, { to: outside, subject: title, text: message })
    if (outside.length === people.length) return { affected: outside.map(toPerson) }
    // A title of its own is not that of the task, which would take its place.
    const more = { title, task: undefined, ways: ['email' as const], isAlone: true, hasSubject: !!own }
    const { affected = [], ...rest } = await tell(around, people, message, more)
    return { ...rest, affected: [...affected, ...outside.map(toPerson)] }
  },
})
