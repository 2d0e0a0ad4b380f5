import { z } from 'zod'
import type { ExportDefinition } from '#common/crm/exports/records.ts'
import { EXPORT_SOURCES } from '#common/crm/exports/records.ts'
import { PRODUCT_KINDS } from '#common/crm/products/records.ts'
import { id } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'
import { customerFilters } from '#server/crm/customers/shared/customerFilters.ts'

/** How somebody says what a file is to hold. */
export const exportInput: Shape<ExportDefinition> = {
  source: z.enum(EXPORT_SOURCES),
  segment_id: id.nullish(),
  view_id: id.nullish(),
  customers: customerFilters.optional(),
  products: z
    .object({
      text: z.string().max(200).optional(),
      archived: z.boolean(),
      kind: z.enum(PRODUCT_KINDS).optional(),
      saleEnabled: z.boolean().optional(),
      purchaseEnabled: z.boolean().optional(),
      marks: z
        .array(z.object({ texts: z.array(z.string().max(500)).max(500), isNot: z.boolean().optional() }))
        .max(2)
        .optional(),
    })
    .optional(),
  isSnapshot: z.boolean().optional(),
  columns: z.array(id).min(1).max(300).nullish(),
  until: z.iso.datetime().optional(),
}
