import { z } from 'zod'
import type { EvaluationSort } from '#common/crm/sales/evaluations/records.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

/** What was worked out of leads and tickets before somebody decided. */
export default feature({}, f => {
  f.record('CrmEvaluation', {
    fields: {
      sort: z.string() as unknown as z.ZodType<EvaluationSort>,
      record_id: id,
      definition_id: id,
      version: z.int(),
      record_revision: z.string(),
      relied_on: z.string(),
      expires_at: z.iso.datetime().nullish(),
      result: z.any(),
    },
    parent: { CrmRecord: 'record_id' },
    series: 'record_id',
    // It may name what not everybody sees of the record.
    read: 'SYSTEM',
    write: 'SYSTEM',
    skipsTrash: true,
  })
})
