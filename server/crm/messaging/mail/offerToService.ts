import { renewQuestions } from '#server/crm/messaging/mail/questions.ts'
import { copyEmailConnections, listEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { copyParticipants } from '#server/crm/messaging/shared/participants.ts'
import { offerWaits } from '#server/crm/operations/shared/offerReplies.ts'

offerWaits({
  renew: async (record_id, c) => renewQuestions(await listEmailConnections(record_id, c.asSystem), c),
  async merge(merged_from, into, c) {
    await copyEmailConnections(merged_from, into, c, { merged_from })
    await copyParticipants(merged_from, into, c, { merged_from })
  },
  async part(merged_from, record_id, c) {
    for (const kind of ['CrmEmailConnection', 'CrmParticipant'] as const)
      for (const { id } of await c.asSystem.list(kind, { query: { record_id, merged_from }, limit: 1000 }))
        await c.asSystem.remove(kind, id)
  },
})
