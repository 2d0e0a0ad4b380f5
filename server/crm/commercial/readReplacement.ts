import type { RecordOf } from '#common/core/records.ts'
import type { QuoteReplacement } from '#common/crm/commercial/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { findReplacement, isOvertaken } from '#server/crm/accounting/shared/readAgreement.ts'

/** What holds in the place that an amendment was to take, once it can not be accepted any more. */
async function findOvertaking(quote: RecordOf<'CrmRecord'>, inside: Pick<Reading, 'list'>) {
  if (!quote.amends_id || quote.status === 'ACCEPTED' || !(await isOvertaken(quote, inside))) return
  const [amended] = await inside.list('CrmRecord', { query: { id: quote.amends_id }, limit: 1 })
  return amended && findReplacement(amended, inside)
}

export async function readReplacement(
  { record_id }: { record_id: string },
  c: Reading,
): Promise<QuoteReplacement | null> {
  const quote = await c.get('CrmRecord', record_id)
  const found = (await findReplacement(quote, c.asSystem)) ?? (await findOvertaking(quote, c.asSystem))
  if (!found) return null
  // Others may keep it to themselves.
  const [seen] = await c.list('CrmRecord', { query: { id: found.quote.id }, limit: 1 })
  return { accepted_at: found.accepted_at, ...(seen && { record_id: seen.id, title: seen.title }) }
}
