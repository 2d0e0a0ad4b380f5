import type { RecordOf } from '#common/core/records.ts'

/** Where somebody's deals begin as long as they have chosen nothing: in the pipeline of the newest one, if it is in use. */
export const findUsualPipeline = (
  pipelines: readonly RecordOf<'CrmPipeline'>[],
  newest: Pick<RecordOf<'CrmRecord'>, 'pipeline_id'> | undefined,
) => {
  const inUse = pipelines.filter(({ archived }) => !archived)
  return inUse.find(({ id }) => id === newest?.pipeline_id) ?? inUse[0]
}
