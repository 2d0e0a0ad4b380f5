import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { missingConditionInputs } from '#common/automations/model/conditionRules.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { factOfField } from '#common/crm/automations/fieldFacts.ts'
import { fieldsOfTarget } from '#common/crm/records/fieldsOfTarget.ts'
import type * as functions from '#common/crm/segments/functions.ts'
import type { SegmentDefinition } from '#common/crm/segments/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { checkAsked } from '#server/crm/segments/checkAsked.ts'
import { sharedByOther, tooManySegments } from '#server/crm/segments/errors.ts'

const most = { WORKSPACE: 200, PERSONAL: 50 }

/** The segment as the caller reads it, if they may also change it: its author may, and for a shared one the admins. */
async function takeSegment(id: string, c: Changing): Promise<RecordOf<'CrmSegment'>> {
  const segment = await c.get('CrmSegment', id)
  if (segment.created_by !== c.caller.email && c.caller.standing !== 'MANAGE') throw forbidden()
  return segment
}

/** Refuses conditions that no customer could ever meet. Of a property that was put away, one may go on asking. */
async function checkConditions({ customers }: SegmentDefinition, c: Changing) {
  const asked = flattenConditions(customers)
  if (!asked.length) return
  const own = (await listOwnFields(c)).filter(field => field.own!.schema.target === 'CUSTOMER')
  const known = new Map(fieldsOfTarget('CUSTOMER', { own }).map(field => [field.name, factOfField(field).operators]))
  for (const condition of asked) {
    const { field, op } = condition
    if (!known.get(field)?.includes(op)) throw wrongInput(`No segment can ask this: ${field} ${op}`)
    if (missingConditionInputs(condition).length) throw wrongInput(`This is compared with nothing: ${field}`)
  }
}

export async function saveSegment(
  { segment_id, revision, ...fields }: InputOf<typeof functions.saveSegment>,
  c: Changing,
) {
  checkAsked(fields.definition, c.caller)
  await checkConditions(fields.definition, c)
  const { visibility } = fields
  const before = segment_id ? await takeSegment(segment_id, c) : undefined
  if (visibility === 'PERSONAL' && before && before.created_by !== c.caller.email) throw sharedByOther()
  if (before?.visibility !== visibility) {
    // Two could take the last place at once.
    await waitForTurn(c.queries, `segments of ${visibility === 'WORKSPACE' ? c.caller.workspace : c.caller.account}`)
    const others = await c.list('CrmSegment', { query: { visibility }, limit: most[visibility] })
    if (others.length === most[visibility]) throw tooManySegments(most[visibility])
  }
  return segment_id
    ? c.asSystem.update('CrmSegment', segment_id, fields, revision)
    : c.asSystem.create('CrmSegment', fields)
}

export async function deleteSegment({ segment_id, revision }: InputOf<typeof functions.deleteSegment>, c: Changing) {
  await takeSegment(segment_id, c)
  await c.asSystem.remove('CrmSegment', segment_id, revision)
  return { segment_id }
}
