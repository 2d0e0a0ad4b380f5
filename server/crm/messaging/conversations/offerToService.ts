import { joinFacts } from '#common/core/text/joinFacts.ts'
import { renewStanding } from '#server/crm/messaging/conversations/followMessages.ts'
import { mergeChats, partChats } from '#server/crm/messaging/conversations/mergeChats.ts'
import { findUnansweredMessage } from '#server/crm/messaging/shared/findUnansweredMessage.ts'
import { readCustomerEmails } from '#server/crm/messaging/shared/readCustomerEmails.ts'
import { offerReplies, offerWaits } from '#server/crm/operations/shared/offerReplies.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'

/** More nobody looks through. */
const SHOWN = 100

offerWaits({
  find: findUnansweredMessage,
  async renew(record_id, c) {
    for (const { id, principal_id } of await c.asSystem.list('CrmConversation', { query: { record_id } })) {
      if (principal_id) tellPortal(c, principal_id) // their page says how it stands
      await renewStanding(id, c)
    }
  },
  merge: mergeChats,
  part: partChats,
})

offerReplies(async ({ record_id, since }, c) => {
  const mails = (await readCustomerEmails(record_id, c, SHOWN)).written.filter(mail => mail.created_date >= since)
  const written = mails.map(({ id, created_date: at, parsed: { subject, text } }) => ({
    id,
    at,
    text: joinFacts([subject, text]),
  }))
  const conversations = await c.list('CrmConversation', { query: { record_id }, limit: SHOWN })
  if (!conversations.length) return written
  const messages = await c.list('CrmMessage', {
    query: { conversation_id: conversations.map(({ id }) => id), authorship: 'CUSTOMER' },
    where: [{ field: 'created_date', texts: [since, ''], isRange: true }],
    sort: '-created_date',
    limit: SHOWN,
  })
  return [
    ...written,
    ...messages.map(({ id, created_date: at, body, files }) => ({ id, at, text: body || (files?.[0]?.name ?? '') })),
  ]
})
