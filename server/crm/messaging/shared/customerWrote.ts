import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import { nameConversation, QUOTE } from '#common/inbox/quotes.ts'
import type { Changing } from '#server/core/feature.ts'
import { type Caller, systemOf } from '#server/core/reach/callers.ts'
import { findNamed, openColleagues } from '#server/core/reach/colleagues.ts'
import { findPresentKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { findPlannersOf } from '#server/crm/messaging/shared/findPlanners.ts'
import { numberOf } from '#server/crm/messaging/shared/numberOf.ts'
import { countedFrom } from '#server/crm/operations/shared/offerReplies.ts'
import { awaitReply } from '#server/crm/operations/shared/replies.ts'
import { stopSequencesOf } from '#server/crm/sequences/shared/stopSequences.ts'
import { inEachLanguage, notify, type Telling } from '#server/notifications/shared/notify.ts'

interface Written {
  workspace: string
  record_id: string
  /** The number from which they have written, which others may share. */
  number?: string | null
  /** Those who hear of it beside the owner of the record, such as whoever has answered last. */
  listeners?: readonly string[]
  /** Messages of one group share a notice until it is read. */
  group: string
  /** Where the notice leads, if not to the record. */
  url?: string
  /** They want nothing but no more texts. */
  isOptOut?: boolean
  /** When they have written, which can come late: they wait since then, and sequences that have begun since go on. */
  sent_at?: string
  /** When they had written what is put to the record only now. `null`: so long ago that nobody is promised a reply to it. */
  asked_at?: string | null
}

/**
 * All that follows when a customer has written about a record, on whichever channel: their ticket is open again and waits for a reply, the
 * sequences of all their leads end, their lead is worth more, and colleagues hear of it. Answers who keeps the record.
 */
export async function customerWrote(
  caller: Changing,
  { workspace, record_id, number, listeners = [], group, url, isOptOut, sent_at, asked_at }: Written,
) {
  const c = caller.as(systemOf(workspace))
  const since = asked_at === undefined ? sent_at : asked_at
  // As long as this writes, nobody changes what is promised.
  const record = await c.asSystem.update('CrmRecord', record_id, ({ kind, status, merged_into }) =>
    kind === 'TICKET' && (isTicketOver(status) || status === 'WAITING_CUSTOMER') && !merged_into && !isOptOut
      ? { status: 'OPEN' as const, ...(since && { asked_at: since }) }
      : {},
  )
  if (record.kind === 'TICKET' && !isOptOut && since !== null) await awaitReply(c, record_id, since)
  // What was written earlier has ended those that had begun by then: see `endSequencesOfWriter`.
  if (asked_at === undefined) await endSequences(c, { id: record.customer_id, contact_keys: number }, sent_at)
  if (record.kind === 'LEAD') await c.asSystem.create('CrmReply', { record_id })
  if (isOptOut) return []
  const keepers = (await findPresentKeepers(c, record)).map(({ email }) => email)
  await tellOfNews(c, record, [...keepers, ...listeners], {
    url: url ?? `/CRM?section=${sectionOfRecord(record.kind)}&record=${record_id}`,
    group,
    planners: await findPlannersOf(record_id, c),
  })
  return keepers
}

/** The same for what has come while a ticket was merged, once that is undone. */
export const wroteMeanwhile = (
  c: Changing,
  { asked_at, ...written }: Pick<Written, 'group' | 'record_id'> & { asked_at: string },
) =>
  customerWrote(c, {
    ...written,
    workspace: c.caller.workspace,
    asked_at: asked_at >= countedFrom() ? asked_at : null,
  })

/**
 * Whoever has written gets nothing more of what was begun `before` that by itself, whatever they have written about. That goes for all
 * with their number or address: nobody knows who of them it was.
 */
export const endSequences = (c: Changing, who: Parameters<typeof stopSequencesOf>[1], before?: string) =>
  stopSequencesOf(c, who, 'The customer has written.', before)

/** The same for what stands in a conversation, once somebody has said whose that is. */
export async function endSequencesOfWriter(c: Changing, conversation: RecordOf<'CrmConversation'>, id: string) {
  const query = { conversation_id: conversation.id, authorship: 'CUSTOMER' } as const
  const [last] = await c.asSystem.list('CrmMessage', { query, sort: '-created_date', limit: 1 })
  if (last) await endSequences(c, { id, contact_keys: numberOf(conversation) }, last.created_date)
}

/** Tells colleagues that a customer has written. Whoever has planned an answer before that is asked whether it still fits. */
export async function tellOfNews(
  c: Changing,
  about: Parameters<typeof tellReaders>[1],
  people: readonly string[],
  { url, group, planners }: { url: string; group: string; planners: readonly string[] },
) {
  const others = people.filter(email => !planners.includes(email))
  await tellReaders(c, about, others, { title: 'New message from a customer', url, group })
  if (!planners.length) return
  const title = 'A customer has written: does your planned answer still fit?'
  await tellReaders(c, about, planners, { type: 'CRM_ANSWER_PLANNED', title, url, group: newsOfPlanned(group) })
}

const newsOfPlanned = (group: string) => `${group} planned`

/** Which notices are settled once nobody waits there any more. Whether an answer still fits is a question for as long as it is planned. */
export const findSettled = async (group: string, record_id: string | null | undefined, c: Pick<Changing, 'asSystem'>) =>
  record_id && (await findPlannersOf(record_id, c)).length ? [group] : [group, newsOfPlanned(group)]

interface News extends Partial<Pick<Telling, 'event' | 'type'>> {
  title: Parameters<ReturnType<typeof textIn>>[0] | ((language: Language) => string)
  url: string
  group: string
}

/** Tells those of these colleagues who may read what it is about. Its name is quoted: customers may be erased. */
export async function tellReaders(
  c: Changing,
  about: RecordOf<'CrmRecord'> | RecordOf<'CrmConversation'>,
  emails: readonly string[],
  { title, ...news }: News,
) {
  const workspace = about.workspace_id ?? ''
  const entity = 'channel' in about ? 'CrmConversation' : 'CrmRecord'
  const to = await findReaders(c.as(systemOf(workspace)), { entity, id: about.id }, emails)
  if (!to.length) return
  await c.start(notify, {
    to,
    event: 'support',
    type: 'CRM_CUSTOMER_NEWS',
    title: inEachLanguage(language => (typeof title === 'string' ? textIn(language)(title) : title(language))),
    ...('channel' in about && !(about.label || about.phone)
      ? { message: inEachLanguage(language => nameConversation(about, language)) }
      : { message: QUOTE, quoted: { entity, id: about.id } }),
    workspace,
    ...news,
  })
}

/** The accounts of those of these colleagues who use the CRM and may read what it is about. */
export async function findReaders(
  c: Changing,
  { entity, id }: { entity: 'CrmConversation' | 'CrmRecord' | 'PbxCall'; id: string },
  emails: readonly string[],
) {
  const { workspace } = c.caller
  const reads = (person?: Caller) => !!person && c.as(person).holds(entity, id, 'VIEW')
  let colleagues: ReturnType<typeof openColleagues> | undefined
  const to: string[] = []
  for (const email of new Set(emails)) {
    const named = await findNamed(c.queries, workspace, email)
    if (named && !hasPermission(named.permissions, 'crm.access')) continue
    // Mostly they are its own people. Whoever is not may still reach all that is around it.
    const person = (await reads(named))
      ? named
      : await (await (colleagues ??= openColleagues(c.queries, workspace))).find(email)
    if (person && (person === named || (await reads(person)))) to.push(person.account)
  }
  return to
}
