import { useRecords } from '#client/core/data/useRecords.ts'
import { allProperties } from '#client/crm/records/shared/fields/useFields.ts'
import { limitedFields } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf, targetOf, toField } from '#common/crm/properties/ownField.ts'
import { type CrmField, FIELD_KINDS, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/** All fields from which roles can be kept, whoever looks, and which of them each kind has. */
export function useLimitedFields() {
  const { records: properties } = useRecords('CrmProperty', allProperties)
  const own = properties.flatMap(({ current, ...property }) =>
    current && !property.archived ? toField({ ...property, current }) : [],
  )
  const fields = limitedFields(own)
  const limited = new Set(fields.map(({ name }) => name))
  const ofKind = Object.fromEntries(
    FIELD_KINDS.map(kind => [
      kind,
      fieldsOf(kind, { own: ownFieldsOf(properties, targetOf(kind)) }).filter(({ name }) => limited.has(name)),
    ]),
  ) as Record<FieldKind, CrmField[]>
  return { fields, ofKind }
}
