import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'

/** What a condition does not find in what is stored, or can not compare. */
const unasked: readonly CrmField['type'][] = ['customer', 'pipeline', 'formula']

const kindsOf = (target: PropertyTarget): readonly FieldKind[] =>
  target === 'RECORD' ? CRM_RECORD_KINDS : target === 'CUSTOMER' ? ['CUSTOMER'] : []

/**
 * The fields of which conditions can ask that all with the same properties have to meet. Leads, deals, tickets and quotations have theirs
 * in common: what has the same name there is one field, with the words of all.
 */
export function fieldsOfTarget(
  target: PropertyTarget,
  { own = [], hidden }: { own?: readonly CrmField[]; hidden?: readonly string[] },
): readonly CrmField[] {
  const byName = new Map<string, CrmField>()
  for (const field of [...kindsOf(target).flatMap(kind => fieldsOf(kind, { hidden })), ...own]) {
    const known = byName.get(field.name)
    const options = [...new Set([known, field].flatMap(each => [...(each?.options ?? []), ...(each?.others ?? [])]))]
    if (!unasked.includes(field.type) && !field.uses.includes('remark') && !hidden?.includes(field.name))
      byName.set(field.name, { ...field, ...(options.length && { options }) })
  }
  return [...byName.values()]
}
