import { useRecords } from '#client/core/data/useRecords.ts'
import { useStages } from '#client/crm/records/shared/fields/StageField.tsx'

/** What a new deal begins with: the first stage, and the currency of the newest one. */
export function useUsualDeal() {
  const { pipelines } = useStages()
  const { records } = useRecords('CrmRecord', { query: { kind: 'DEAL' }, limit: 1 })
  return { stage_id: pipelines[0]?.stages[0]?.id, currency: records[0]?.currency }
}
