import type { RecordOf } from '#common/core/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { isPlaceTaken, isReplaced } from '#server/crm/accounting/shared/readAgreement.ts'
import { noLongerAgreed, overtaken } from '#server/crm/commercial/errors.ts'

/** Two quotations never take the place of the same one: the second is refused, also if both are accepted at once. */
export async function checkNotOvertaken(quote: RecordOf<'CrmRecord'>, c: Pick<Changing, 'queries' | 'asSystem'>) {
  for (const id of [quote.amends_id, quote.id]) if (id) await waitForTurn(c.queries, `amendments of ${id}`)
  if (await isReplaced(quote, c.asSystem)) throw noLongerAgreed()
  if (await isPlaceTaken(quote, c.asSystem)) throw overtaken()
}
