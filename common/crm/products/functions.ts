import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

/** Adds a product, or changes one. What is left out stays as it is. */
export const saveProduct =
  change<
    (
      input: { product_id?: string; revision?: string; name: string } & Partial<Records['CrmProduct']>,
    ) => RecordOf<'CrmProduct'>
  >()
