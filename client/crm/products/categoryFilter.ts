import { withSubcategories } from '#common/crm/properties/categoryPath.ts'
import { markOf } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

/** What can be said of the category of a product, beside which one it is. */
export const CATEGORY_STATES = ['CURRENT', 'MISSING', 'NULL', 'STALE'] as const
export type CategoryState = (typeof CATEGORY_STATES)[number]

/** Which products somebody wants to see, by one of the properties that are categories. */
export interface CategoryFilter {
  field: CrmField
  state?: CategoryState
  value?: string
  hasSubcategories?: boolean
}

/** The same as the server finds them. */
export function marksOfCategory({ field, state, value = '', hasSubcategories }: CategoryFilter) {
  const of = (options: readonly string[]) => options.map(option => markOf(field, option))
  const options = field.options ?? []
  switch (state) {
    case 'CURRENT':
      return [{ texts: of(options) }]
    case 'MISSING':
      return [{ texts: [markOf(field)], isNot: true }]
    case 'NULL':
      return [{ texts: of(['']) }]
    case 'STALE':
      return [{ texts: [markOf(field)] }, { texts: of([...options, '']), isNot: true }]
    default:
      return [{ texts: of(hasSubcategories ? withSubcategories(field.own!.schema, value) : [value]) }]
  }
}
