import { listLinks } from '#server/crm/links/shared/linkToRecord.ts'
import { offerSuccession } from '#server/crm/records/shared/offerSuccession.ts'

// The work on a lead goes on in the deal.
offerSuccession(async ({ from, to: record_id }, c) => {
  for (const { source_entity, source_id, source_revision } of await listLinks(from, c)) {
    await c.asSystem.create('CrmLink', { record_id, source_entity, source_id, source_revision })
    await c.asSystem.renew(source_entity, source_id)
  }
})
