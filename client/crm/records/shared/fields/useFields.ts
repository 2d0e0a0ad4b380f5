import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useClosedFields } from '#client/crm/foundation/shared/useClosedFields.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isNeededFirst } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf, retiredFieldsOf, targetOf } from '#common/crm/properties/ownField.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/** All ask for the same, so that they are read once. */
export const allProperties = { sort: 'created_date', limit: 2000 } as const

/** They are put together once for all rows of a list. */
const known = new WeakMap<readonly RecordOf<'CrmProperty'>[], Map<PropertyTarget, readonly CrmField[]>>()

/** The fields that the workspace has defined itself, for products and the entries of custom objects too. */
export function useOwnFields(target: PropertyTarget): readonly CrmField[] {
  const { records } = useRecords('CrmProperty', allProperties)
  const byTarget = known.get(records) ?? new Map<PropertyTarget, readonly CrmField[]>()
  const fields = byTarget.get(target) ?? ownFieldsOf(records, target)
  known.set(records, byTarget.set(target, fields))
  return fields
}

/** Those that were retired, as far as the person sees them: filters may still ask for them. */
export function useRetiredFields(target: PropertyTarget): readonly CrmField[] {
  const { records } = useRecords('CrmProperty', allProperties)
  const closed = useClosedFields()
  return useMemo(
    () => retiredFieldsOf(records, target).filter(({ name }) => !closed?.read.includes(name)),
    [records, target, closed],
  )
}

/**
 * The fields of a kind that the person may see, with those that the workspace has defined itself (`own`). Forms, lists and pages of the CRM
 * go by these. `isNew`: for a form that adds one, in which nobody is kept from what it needs.
 */
export function useFields(kind: FieldKind, { isNew = false } = {}): readonly CrmField[] {
  const closed = useClosedFields()
  const own = useOwnFields(targetOf(kind))
  return useMemo(() => {
    const fields = fieldsOf(kind, { own, hidden: closed?.read, locked: closed?.write })
    return isNew ? fields.map(field => (isNeededFirst(field) ? { ...field, isLocked: false } : field)) : fields
  }, [kind, own, closed, isNew])
}
