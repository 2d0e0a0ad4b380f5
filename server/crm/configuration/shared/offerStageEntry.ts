import type { RecordOf } from '#common/core/records.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import type { Changing } from '#server/core/feature.ts'

interface MovedDeals {
  deals: readonly RecordOf<'CrmRecord'>[]
  /** The stage that is gone, by its key. */
  from: string
  to: SalesStage
  /** Why those come there that lack something. */
  reason?: string
}
type Admit = (moved: MovedDeals, c: Changing) => Promise<void>

let admit: Admit | undefined

/** Lets whoever knows what stages ask for look at the deals that come there because theirs was removed. */
export const offerStageEntry = (next: Admit) => void (admit = next)

export const admitDeals: Admit = async (...moved) => admit?.(...moved)
