import type { ExportSource } from '#common/crm/exports/records.ts'
import type { FieldAction } from '#common/crm/governance/fieldAccess.ts'
import { productFields } from '#common/crm/products/productFields.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'

/** For what the fields that a workspace has defined itself are. */
export const targetOfSource = (source: ExportSource): PropertyTarget =>
  source === 'CUSTOMERS' ? 'CUSTOMER' : source === 'PRODUCTS' ? 'PRODUCT' : 'RECORD'

interface Around {
  /** The fields that the workspace has defined for these. */
  own: readonly CrmField[]
  closed: Partial<Record<FieldAction, readonly string[]>>
}

/** The columns of a file: what somebody may both see and take out of the CRM. Pictures stay, and so does what is the same in all rows. */
export function exportFields(source: ExportSource, { own, closed }: Around): readonly CrmField[] {
  const hidden = [...(closed.read ?? []), ...(closed.export ?? [])]
  if (source === 'PRODUCTS')
    return [...productFields, ...own.filter(({ name, type }) => type !== 'image' && !hidden.includes(name))]
  return fieldsOf(source === 'CUSTOMERS' ? 'CUSTOMER' : source, { own, hidden }).filter(
    ({ name, type, uses }) =>
      type !== 'image' &&
      !uses.includes('remark') &&
      name !== 'archived_at' &&
      !(type === 'customer' && hidden.includes('name')),
  )
}
