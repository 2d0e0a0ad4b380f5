import { z } from 'zod'
import type { TypedOutcome } from '#common/crm/messaging/campaigns/messages.ts'
import type { Shape } from '#server/core/records/rules.ts'

/** What somebody says who has looked at the provider's own page what became of a message. */
export const typedOutcome: Shape<TypedOutcome> = {
  expectedUpdatedAt: z.iso.datetime(),
  outcome: z.enum(['SUBMITTED', 'NOT_SUBMITTED']),
  providerMessageId: z.string().trim().max(64),
  evidence: z.string().trim().min(1).max(4000),
}
