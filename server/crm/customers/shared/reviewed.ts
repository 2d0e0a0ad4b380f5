import { z } from 'zod'
import { id } from '#server/core/inputs.ts'

/** Why somebody keeps a customer who shares a number or an address with others. */
export const reviewed = z.object({ customer_ids: z.array(id).max(100), reason: z.string().trim().max(2000) })
