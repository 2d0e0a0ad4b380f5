import { isPortalShare, isShareOpen } from '#common/crm/messaging/conversations/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { giveConversations } from '#server/crm/messaging/conversations/followCustomers.ts'
import { isOnTheirPage } from '#server/crm/messaging/errors.ts'
import { wroteMeanwhile } from '#server/crm/messaging/shared/customerWrote.ts'
import { findUnansweredText } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import { answerLeft } from '#server/crm/operations/shared/replies.ts'

/** Conversations go on in the ticket into which theirs was merged. */
export async function mergeChats(record_id: string, into: string, { asSystem: c }: Changing) {
  const own = await c.list('CrmConversation', { query: { record_id } })
  const [target] = own.length ? await c.list('CrmRecord', { query: { id: into } }) : []
  if (!target) return
  const { customer_id } = await c.get('CrmRecord', record_id)
  // Nobody follows on their page what is another customer's. Whoever writes in a chat is answered where the ticket goes on.
  const isTheirs = (await findProfiles(customer_id, c)).some(({ id }) => id === target.customer_id)
  // What they write there would wait for nobody.
  if (!isTheirs && own.some(each => isShareOpen(each) && each.can_reply)) throw isOnTheirPage()
  for (const each of own)
    if (isTheirs || !isPortalShare(each))
      await c.update('CrmConversation', each.id, {
        record_id: target.id,
        merged_from: [...(each.merged_from ?? []), record_id],
      })
}

/** They come back when that is undone, to the customer of their ticket, with the first answer that was given there meanwhile. */
export async function partChats(record_id: string, from: string, c: Changing, since: string) {
  const query = { record_id: [from, record_id], kind: 'RESPONSE_RECORDED' }
  const noted = await c.asSystem.list('CrmServiceEvent', { query, limit: 1000 })
  const id = noted.flatMap(({ message_id }) => message_id ?? [])
  for (const chat of await c.asSystem.list('CrmConversation', { query: { merged_from: record_id } })) {
    const before = chat.merged_from!.slice(0, chat.merged_from!.indexOf(record_id))
    await c.asSystem.update('CrmConversation', chat.id, { record_id, merged_from: before })
    const asked_at = await findUnansweredText(chat, c.asSystem, since)
    if (asked_at) await wroteMeanwhile(c, { record_id, group: `CrmConversation ${chat.id}`, asked_at })
    const answers = { conversation_id: chat.id, id }
    const [first] = id.length
      ? await c.asSystem.list('CrmMessage', { query: answers, sort: 'created_date', limit: 1 })
      : []
    const known = noted.filter(({ message_id }) => message_id === first?.id)
    if (!first || known.some(response => response.record_id === record_id)) continue
    const { created_by: author, created_date: left_at } = known[0]!
    await answerLeft(c, { record_id, author, message_id: first.id, left_at })
  }
  const [ticket, other] = [await c.asSystem.get('CrmRecord', record_id), await c.asSystem.get('CrmRecord', from)]
  if (ticket.customer_id !== other.customer_id)
    await giveConversations({ record_id, from: other.customer_id, to: ticket.customer_id }, c.asSystem)
}
