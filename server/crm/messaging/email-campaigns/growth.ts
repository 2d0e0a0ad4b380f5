import { z } from 'zod'
import { PERCENT_RANGE } from '#common/crm/messaging/email-campaigns/records.ts'
import { id } from '#server/core/inputs.ts'

/** What a campaign by email has beyond its text. */
export const growth = {
  experiment: z
    .object({ variantA: id, variantB: id, percentA: z.int().min(PERCENT_RANGE.min).max(PERCENT_RANGE.max) })
    .nullable(),
  brand: z
    .object({
      name: z.string().trim().min(1).max(120),
      website: z.union([z.literal(''), z.url({ protocol: /^https?$/ }).max(1000)]),
      signature: z.string().trim().max(1000),
    })
    .nullable(),
}

/** The same, for what is stored: campaigns on other channels have none of it. */
export const growthFields = { experiment: growth.experiment.optional(), brand: growth.brand.optional() }
