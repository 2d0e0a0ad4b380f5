import { z } from 'zod'
import type { TypedContact } from '#common/crm/customers/functions.ts'
import { CONTACT_KINDS } from '#common/crm/customers/records.ts'

const word = z.string().max(200)

/** A way to reach a customer, as somebody types it. */
export const typedContact: z.ZodType<TypedContact> = z.object({
  kind: z.enum(CONTACT_KINDS),
  value: word,
  label: word.optional(),
  extension: word.optional(),
  country: z.string().max(2).optional(),
})
