import { z } from 'zod'
import { isOwnName } from '#common/crm/properties/ownField.ts'
import { CLOSING_PERIODS, FILTER_FIELDS, type RecordFilters } from '#common/crm/records/list/recordFilters.ts'
import { email, id } from '#server/core/inputs.ts'

const filterShape = Object.fromEntries(FILTER_FIELDS.map(name => [name, id.optional()])) as Record<
  (typeof FILTER_FIELDS)[number],
  z.ZodOptional<typeof id>
>
const known = new Set<string>(['owner', 'closing', 'archived', ...FILTER_FIELDS])
/** By what people narrow a list of records, and what a segment or a saved view keeps of that. */
export const recordFilters = z
  .object({
    owner: z.union([z.literal('ME'), email]).optional(),
    ...filterShape,
    closing: z.enum(CLOSING_PERIODS).optional(),
    archived: z.boolean().optional(),
  })
  .catchall(z.string().max(500).optional())
  .refine(
    filters => Object.keys(filters).every(name => known.has(name) || isOwnName(name)),
    'There is no filter of this name.',
  ) as unknown as z.ZodType<RecordFilters>
