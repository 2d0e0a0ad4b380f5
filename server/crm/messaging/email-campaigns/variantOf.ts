import { createHash } from 'node:crypto'
import type { CampaignExperiment } from '#common/crm/messaging/email-campaigns/records.ts'

/** Which of two texts a customer gets: the same each time, and with other texts perhaps another one. */
export function variantOf({ variantA, variantB, percentA }: CampaignExperiment, customer_id: string) {
  const hash = createHash('sha256').update(`${variantA} ${variantB} ${customer_id}`).digest()
  return (hash.readUInt32BE() / 2 ** 32) * 100 < percentA ? 'A' : 'B'
}
