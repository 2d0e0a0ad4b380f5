import { fixedId } from '#server/core/records/fixedId.ts'
import { MOST_PROPERTIES } from '#server/crm/properties/shared/ownValues.ts'
import { offerSuccession } from '#server/crm/records/shared/offerSuccession.ts'

// What people have filled in.
offerSuccession(async ({ from, to }, c) => {
  const values = await c.asSystem.list('CrmPropertyValue', { query: { target_id: from }, limit: MOST_PROPERTIES })
  for (const { target_kind, property_id, version, value, marks } of values)
    if (value !== null)
      await c.asSystem.create('CrmPropertyValue', {
        id: fixedId(to, property_id),
        target_kind,
        target_id: to,
        property_id,
        version,
        value,
        marks,
      })
})
