import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/segments/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkAsked } from '#server/crm/segments/checkAsked.ts'
import { tooManySegments } from '#server/crm/segments/errors.ts'

const most = { WORKSPACE: 200, PERSONAL: 50 }

/** The segment as the caller reads it, if they may also change it: its author may, and for a shared one the admins. */
async function takeSegment(id: string, c: Changing): Promise<RecordOf<'CrmSegment'>> {
  const segment = await c.get('CrmSegment', id)
  if (segment.created_by !== c.caller.email && c.caller.standing !== 'MANAGE') throw forbidden()
  return segment
}

export async function saveSegment(
  { segment_id, revision, ...fields }: InputOf<typeof functions.saveSegment>,
  c: Changing,
) {
  checkAsked(fields.definition, c.caller)
  const { visibility } = fields
  const before = segment_id ? await takeSegment(segment_id, c) : undefined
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
