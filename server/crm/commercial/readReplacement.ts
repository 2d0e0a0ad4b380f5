import type { QuoteReplacement } from '#common/crm/commercial/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { findReplacement } from '#server/crm/accounting/shared/readAgreement.ts'

export async function readReplacement(
  { record_id }: { record_id: string },
  c: Reading,
): Promise<QuoteReplacement | null> {
  const found = await findReplacement(await c.get('CrmRecord', record_id), c.asSystem)
  if (!found) return null
  // Others may keep it to themselves.
  const [seen] = await c.list('CrmRecord', { query: { id: found.quote.id }, limit: 1 })
  return { accepted_at: found.accepted_at, ...(seen && { record_id: seen.id, title: seen.title }) }
}
