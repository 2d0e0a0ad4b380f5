import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { successOf } from '#common/crm/operations/success/successOf.ts'
import type { Changing } from '#server/core/feature.ts'
import type { LocalTime } from '#server/core/jobs/forEachRecord.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { readFacts } from '#server/crm/operations/success/readSuccess.ts'

export const observeAll = job('observeCustomerSuccess', { everyMinutes: 1440 })

/** Keeps how it stands with the customer of a won deal, if that has changed since the last time. */
export async function noteSuccess(deal: RecordOf<'CrmRecord'>, c: Changing, { day }: Pick<LocalTime, 'day'>) {
  const now = new Date().toISOString()
  const { facts } = await readFacts(c, deal, now)
  const { health, indicators } = successOf(facts, { now, today: day })
  if (!health) return
  const [last] = await c.list('CrmSuccessObservation', { query: { record_id: deal.id }, limit: 1 })
  const renews_at = facts.renews_at ?? null
  if (last && isSame(last.indicators, indicators) && (last.renews_at ?? null) === renews_at) return
  await c.asSystem.create('CrmSuccessObservation', { record_id: deal.id, health, indicators, renews_at })
}
