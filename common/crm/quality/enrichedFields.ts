import { CONTACT_KINDS, type CustomerContactPoint } from '#common/crm/customers/records.ts'
import type { EnrichedFields } from '#common/crm/quality/records.ts'

interface Known {
  name?: string
  contact_points?: CustomerContactPoint[]
}

export const firstOf = ({ contact_points = [] }: Known, kind: CustomerContactPoint['kind']) =>
  contact_points.find(each => each.kind === kind)

/** What of a customer a proposal can change, as it is now. */
export const enrichedFieldsOf = (customer: Known): EnrichedFields => ({
  name: customer.name,
  contact_points: CONTACT_KINDS.flatMap(kind => firstOf(customer, kind) ?? []),
})
