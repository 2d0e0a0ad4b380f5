import { z } from 'zod'
import type { QuoteOutcome, QuoteRegistration } from '#common/crm/commercial/approval/records.ts'
import { email } from '#server/core/inputs.ts'

const at = z.iso.datetime()

/** What stands beside a version that never changes itself. */
export const registration: z.ZodType<QuoteRegistration> = z.object({
  number: z.string(),
  state: z.enum(['REGISTERED', 'ISSUED', 'VOID']),
  issuedAt: at,
})
export const outcome: z.ZodType<QuoteOutcome> = z.object({
  status: z.enum(['ACCEPTED', 'DECLINED', 'VOIDED']),
  evidence: z.string(),
  email: email.optional(),
  noted_at: at,
})
