import { z } from 'zod'
import { EMAIL_PURPOSES } from '#common/email/compose/content.ts'
import { id } from '#server/core/inputs.ts'

export const about = z.object({
  record_id: id,
  purpose: z.enum(EMAIL_PURPOSES),
  asks_reply: z.boolean().optional(),
  source_id: id.optional(),
})
