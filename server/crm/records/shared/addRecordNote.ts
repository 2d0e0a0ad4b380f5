import type { Draft } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { recordArchived } from '#server/crm/records/errors.ts'

/** Whoever edits a record can write a note on it, unless it is archived. The caller has seen to the first. */
export async function addRecordNote(note: Draft<'CrmNote'>, c: Changing) {
  if ((await c.get('CrmRecord', note.record_id)).archived_at) throw recordArchived()
  return c.asSystem.create('CrmNote', note)
}
