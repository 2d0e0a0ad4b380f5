import { useMemo } from 'react'
import { useClosedFields } from '#client/crm/foundation/shared/useClosedFields.ts'
import { isNeededFirst } from '#common/crm/governance/fieldAccess.ts'
import { type CrmField, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/**
 * The fields of a kind that the person may see. Forms, lists and pages of the CRM go by these. `isNew`: for a form that adds one, in which
 * nobody is kept from what it needs.
 */
export function useFields(kind: FieldKind, { isNew = false } = {}): readonly CrmField[] {
  const closed = useClosedFields()
  return useMemo(() => {
    const fields = fieldsOf(kind, { hidden: closed?.read, locked: closed?.write })
    return isNew ? fields.map(field => (isNeededFirst(field) ? { ...field, isLocked: false } : field)) : fields
  }, [kind, closed, isNew])
}
