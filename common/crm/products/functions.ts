import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

/** Adds a product, or changes one. What is left out stays as it is. */
export const saveProduct =
  change<
    (
      input: { product_id?: string; revision?: string; name: string } & Partial<Records['CrmProduct']>,
    ) => RecordOf<'CrmProduct'>
  >()

/** To what a list of products is limited, but for their categories. */
export interface ProductFilters
  extends
    Pick<Records['CrmProduct'], 'archived'>,
    Partial<Pick<Records['CrmProduct'], 'kind' | 'saleEnabled' | 'purchaseEnabled'>> {
  text?: string
}

/** How many products have a category, by one of the properties that are such. */
export interface CategoryFacets {
  total: number
  current: number
  /** Nobody has ever said which. */
  missing: number
  /** Somebody has taken it away. */
  savedNull: number
  /** It is no longer offered. */
  stale: number
  options: { value: string; path: string; exact: number; subtree: number }[]
}

export const productCategoryFacets = read<(input: { property_id: string; filters: ProductFilters }) => CategoryFacets>()
