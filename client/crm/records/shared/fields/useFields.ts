import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { ownFieldsOf, targetOf } from '#common/crm/properties/ownField.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/** All lists of them ask for the same, so that they are read once. */
export const allProperties = { sort: 'created_date', limit: 2000 } as const

/** They are put together once for all rows of a list. */
const known = new WeakMap<readonly RecordOf<'CrmProperty'>[], Map<string, readonly CrmField[]>>()
function once(properties: readonly RecordOf<'CrmProperty'>[], key: string, make: () => readonly CrmField[]) {
  const made = known.get(properties) ?? new Map<string, readonly CrmField[]>()
  known.set(properties, made)
  const fields = made.get(key) ?? make()
  made.set(key, fields)
  return fields
}

/**
 * The fields of a kind that the person may see, also those that the workspace has defined itself (`own`). Forms, lists and pages of the
 * CRM go by these.
 */
export function useFields(kind: FieldKind): readonly CrmField[] {
  const { records } = useRecords('CrmProperty', allProperties)
  return once(records, kind, () => fieldsOf(kind, { own: ownFieldsOf(records, targetOf(kind)) }))
}

/** Only those that the workspace has defined itself, for products and entries too. */
export function useOwnFields(target: PropertyTarget): readonly CrmField[] {
  const { records } = useRecords('CrmProperty', allProperties)
  return once(records, `own ${target}`, () => ownFieldsOf(records, target))
}
