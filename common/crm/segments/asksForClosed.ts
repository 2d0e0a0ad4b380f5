import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'
import { fieldsAsked } from '#common/crm/records/list/recordFilters.ts'
import type { SegmentDefinition } from '#common/crm/segments/records.ts'

/** Whether somebody would find customers by a field that is closed to them. */
export function asksForClosed({ customers, records }: SegmentDefinition, closed: readonly string[] = []) {
  if (!closed.length) return false
  const isClosed = (kind: FieldKind) => (name: string) =>
    closed.includes(name) || fieldsOf(kind).some(field => field.name === name && closed.includes(field.partOf ?? name))
  return (
    flattenConditions(customers)
      .map(({ field }) => field)
      .some(isClosed('CUSTOMER')) || records.some(({ kind, filters }) => fieldsAsked(filters).some(isClosed(kind)))
  )
}
