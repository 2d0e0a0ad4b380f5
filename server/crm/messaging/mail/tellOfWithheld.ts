import type { RecordOf } from '#common/core/records.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { findContactOwner } from '#server/crm/customers/shared/findContactOwner.ts'
import { findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { findMailReaders } from '#server/crm/messaging/mail/tellOfMail.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/**
 * What somebody has planned stays here if they may not send it any more. Where no colleague reads it in the mailbox, those hear of it who look
 * after the customer.
 */
export async function tellOfWithheld(changes: Followed<'OutgoingEmail'>[], c: Changing) {
  for (const { id, changed } of changes) {
    if (changed.code?.to !== 'EMAIL_WRITER_LEFT') continue
    const email = await c.asSystem.get('OutgoingEmail', id)
    if ((await findMailReaders(c, [email.connectionId])).length) continue
    const [writer] = await findPeople(c.queries, [email.created_by])
    const name = writer?.full_name || email.created_by
    for (const { owned, quoted, url } of await findPlaces(email, c))
      await c.start(notify, {
        to: (await findKeepers(c, owned)).map(keeper => keeper.id),
        event: 'reports',
        type: 'CRM_EMAIL_NOT_SENT',
        title: inEachLanguage(language =>
          textIn(language)('An email by {0} was not sent, as they may not send it any more', name),
        ),
        message: QUOTE,
        quoted,
        url,
        workspace: c.caller.workspace,
      })
  }
}

/** The records to which an email belongs, or else the customers who would have got it. */
async function findPlaces({ threadId, recipients }: RecordOf<'OutgoingEmail'>, { asSystem }: Changing) {
  const connections = threadId
    ? await asSystem.list('CrmEmailConnection', { query: { thread_id: threadId }, limit: 100 })
    : []
  const ids = connections.map(({ record_id }) => record_id)
  const records = ids.length
    ? await asSystem.list('CrmRecord', { query: { id: ids, archived_at: null, merged_into: null }, limit: ids.length })
    : []
  if (records.length)
    return records.map(record => ({
      owned: record,
      quoted: { entity: 'CrmRecord' as const, id: record.id },
      url: `/CRM?section=${sectionOfRecord(record.kind)}&record=${record.id}`,
    }))
  const owners = await Promise.all(
    recipients.map(({ address }) => findContactOwner(address.toLowerCase(), { asSystem })),
  )
  return [...new Map(owners.flatMap(owner => (owner ? [[owner.id, owner]] : []))).values()].map(customer => ({
    owned: customer,
    quoted: { entity: 'CrmCustomer' as const, id: customer.id },
    url: `/CRM?section=${sectionOfCustomer(customer.kind)}&customer=${customer.id}`,
  }))
}
