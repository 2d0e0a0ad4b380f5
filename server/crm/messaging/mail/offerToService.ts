import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import { findAskedSince, findOverlooked, renewQuestions } from '#server/crm/messaging/mail/questions.ts'
import { wroteMeanwhile } from '#server/crm/messaging/shared/customerWrote.ts'
import { copyEmailConnections, listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { copyParticipants } from '#server/crm/messaging/shared/participants.ts'
import { offerWaits } from '#server/crm/operations/shared/offerReplies.ts'
import { findEnd } from '#server/crm/operations/shared/replies.ts'

offerWaits({
  renew: async (record_id, c) => renewQuestions(await listEmailConnections(record_id, c.asSystem), c),
  async merge(merged_from, into, c) {
    await copyEmailConnections(merged_from, into, c, { merged_from })
    await copyParticipants(merged_from, into, c, { merged_from })
  },
  async part(merged_from, record_id, c, since) {
    const settled = (await findEnd(record_id, c)) ?? '' // with the ticket into which it was merged
    const asked = await findAskedSince(settled > since ? settled : since, merged_from, c)
    for (const kind of ['CrmEmailConnection', 'CrmParticipant'] as const)
      for (const { id } of await c.asSystem.list(kind, { query: { record_id, merged_from }, limit: 1000 }))
        await c.asSystem.remove(kind, id)
    const { status } = await c.asSystem.get('CrmRecord', merged_from)
    // What goes on in another open ticket, too, opens no closed one.
    for (const question of asked)
      if (!isTicketOver(status) || (await findOverlooked(question, c)))
        await wroteMeanwhile(c, {
          record_id: merged_from,
          group: `CrmEmail ${question.thread_id}`,
          asked_at: question.waiting_since,
        })
  },
})
