import { useFieldConditions } from '#client/crm/records/shared/fields/useFieldConditions.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { SegmentDefinition } from '#common/crm/segments/records.ts'

/** Whether a segment asks for a pipeline, a stage, a queue or a property that nobody uses any more. */
export function useIsOutdated({ customers, records }: SegmentDefinition) {
  const { pipelines, queues } = useRecordWords()
  const { fields } = useFieldConditions('CUSTOMER')
  const used = pipelines.filter(({ archived }) => !archived)
  const known = new Set([
    ...used.map(({ id }) => id),
    ...used.flatMap(({ stages }) => stages.map(({ id }) => id)),
    ...queues.map(([id]) => id),
  ])
  const asked = records.flatMap(({ filters: { pipeline_id, stage_id, queue_id } }) => [pipeline_id, stage_id, queue_id])
  return (
    (pipelines.length > 0 && asked.some(id => id && !known.has(id))) ||
    (fields.length > 0 &&
      flattenConditions(customers).some(({ field }) => !fields.some(({ value }) => value === field)))
  )
}
