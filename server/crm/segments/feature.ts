import { z } from 'zod'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'
import * as functions from '#common/crm/segments/functions.ts'
import { MOST_SEGMENT_CONDITIONS, type SegmentDefinition } from '#common/crm/segments/records.ts'
import { conditionGroup, shallow } from '#server/automations/shared/conditionShape.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { followStages } from '#server/crm/configuration/shared/followStages.ts'
import { offerToDrafts } from '#server/crm/governance/shared/offerToDrafts.ts'
import { recordFilters } from '#server/crm/records/shared/recordFilters.ts'
import { deleteSegment, saveSegment } from '#server/crm/segments/saveSegment.ts'
import { findAudience } from '#server/crm/segments/shared/findAudience.ts'

/** All customers are looked at for each: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 1)

/** All that people can choose in a hundred conditions has room in it. */
const MOST_LETTERS = 60_000

const definition = shallow.pipe(
  z
    .object({
      customers: conditionGroup.nullable(),
      records: z
        .array(z.object({ kind: z.enum(CRM_RECORD_KINDS), filters: recordFilters }))
        .max(MOST_SEGMENT_CONDITIONS),
    })
    .refine(definition => JSON.stringify(definition).length <= MOST_LETTERS, 'This is too long for a segment.')
    .refine(
      ({ customers, records }) => flattenConditions(customers).length + records.length <= MOST_SEGMENT_CONDITIONS,
      `A segment has ${MOST_SEGMENT_CONDITIONS} conditions at most.`,
    ),
) as unknown as z.ZodType<SegmentDefinition>

/** Groups of customers, which say who belongs to them and hold nobody. */
export default feature(functions, f => {
  const fields = {
    name: z.string().trim().min(1).max(120),
    visibility: z.enum(['PERSONAL', 'WORKSPACE']),
    definition,
  }
  f.record('CrmSegment', {
    fields,
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    isPersonal: ({ visibility }) => visibility === 'PERSONAL',
    permissions: { read: 'crm.access' },
    sample: { visibility: 'WORKSPACE', definition: { customers: null, records: [{ kind: 'DEAL', filters: {} }] } },
  })
  followStages(f, 'CrmSegment')

  const access = may('crm.access')
  const ofSegment = { segment_id: id.meta({ examples: ['sample-CrmSegment'] }) }
  f.function(
    'readSegmentAudience',
    { input: { ...ofSegment, after: z.string().max(1000).nullish() }, access },
    async ({ segment_id, after }, c) => {
      const { definition } = await c.get('CrmSegment', segment_id)
      const { ids, isComplete } = await inLine(c.caller.account, () => findAudience(definition, c))
      const page = await c.page('CrmCustomer', { query: { id: ids }, sort: 'name', countBy: 'kind', limit: 50, after })
      return { ...page, complete: isComplete }
    },
  )
  const input = { segment_id: id.optional(), revision, ...fields }
  f.function('saveSegment', { input, access, once: 'CRM_SEGMENT' }, saveSegment)
  offerToDrafts('SEGMENT', {
    input,
    save(typed, c) {
      const { publish: _, ...segment } = typed // it has no versions
      return saveSegment(segment, c)
    },
    async count({ definition }, c) {
      const { ids, isComplete } = await findAudience(definition, c)
      return isComplete ? ids.length : undefined
    },
    read: ({ segment_id }, c) => c.list('CrmSegment', { query: { id: segment_id ?? '' } }),
  })
  f.function('deleteSegment', { input: { ...ofSegment, revision }, access, once: 'CRM_SEGMENT' }, deleteSegment)
})
