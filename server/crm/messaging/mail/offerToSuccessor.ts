import { copyEmailConnections } from '#server/crm/messaging/shared/emailConnections.ts'
import { copyParticipants } from '#server/crm/messaging/shared/participants.ts'
import { offerSuccession } from '#server/crm/records/shared/offerSuccession.ts'

offerSuccession(async ({ from, to }, c) => {
  await copyParticipants(from, to, c)
  await copyEmailConnections(from, to, c)
})
