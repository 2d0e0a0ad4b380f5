import { stopRuns } from '#server/automations/shared/steerRuns.ts'
import type { Changing } from '#server/core/feature.ts'

/** Ends all sequences in which a lead is. `why` is what people read there: it stands in the `copy.ts` of the server's feature. */
export const stopSequences = (c: Changing, record_id: string, why: string) =>
  stopRuns(c, record_id, 'crm.lead.enrolled', why)
