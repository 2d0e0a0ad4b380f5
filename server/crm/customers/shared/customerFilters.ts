import { z } from 'zod'
import { CUSTOMER_KINDS } from '#common/crm/customers/records.ts'
import { email } from '#server/core/inputs.ts'

/** To what a list of customers is limited: see `searchForCustomers`. */
export const customerFilters = z.object({
  kind: z.enum(CUSTOMER_KINDS).optional(),
  isArchived: z.boolean().optional(),
  country: z.string().max(2).optional(),
  owner: email.optional(),
  marks: z.array(z.string().max(500)).max(50).optional(),
  text: z.string().max(200).optional(),
})
