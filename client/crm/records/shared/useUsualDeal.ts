import { useRecords } from '#client/core/data/useRecords.ts'
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useStages } from '#client/crm/records/shared/fields/StageField.tsx'
import { findUsualPipeline } from '#client/crm/records/shared/findUsualPipeline.ts'
import { findPriced, useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'

/**
 * What a new deal begins with: the first stage of the pipeline in which the newest one is, and the currency of the newest with an amount, if
 * the person sees those. The first of all has that of the products, or else of the person.
 */
export function useUsualDeal() {
  const { language } = useLanguage()
  const { pipelines } = useStages()
  const { records, isLoading } = useRecords('CrmRecord', { query: { kind: 'DEAL' }, limit: 20 })
  const priced = findPriced(records)
  const first = useUsualCurrency(!isLoading && !priced, localCurrency(language))
  return {
    stage_id: findUsualPipeline(pipelines, records[0])?.stages[0]?.id,
    currency: priced?.currency ?? first,
  }
}
