import type { RecordOf } from '#common/core/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { isOvertaken } from '#server/crm/accounting/shared/readAgreement.ts'
import { overtaken } from '#server/crm/commercial/errors.ts'

/** Two quotations never take the place of the same one: the second is refused, also if both are accepted at once. */
export async function checkNotOvertaken(quote: RecordOf<'CrmRecord'>, c: Pick<Changing, 'queries' | 'asSystem'>) {
  if (!quote.amends_id) return
  await waitForTurn(c.queries, `amendments of ${quote.amends_id}`)
  if (await isOvertaken(quote, c.asSystem)) throw overtaken()
}
