import type { InputOf } from '#common/core/functions.ts'
import type { assignRecord, shareRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { nextOwner, nextPeople } from '#server/crm/foundation/shared/access/changePeople.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** `checkOwner` refuses somebody who could not open the record. Whoever hands on many asks that once. */
export async function handOn(
  { record_id, revision, ...next }: InputOf<typeof assignRecord>,
  c: Changing,
  checkOwner?: () => Promise<void>,
) {
  await changeRecord(record_id, record => nextOwner(record, next, c, checkOwner), c, revision, 'MANAGE')
  return { record_id }
}

export async function share({ record_id, revision, ...next }: InputOf<typeof shareRecord>, c: Changing) {
  await changeRecord(record_id, record => nextPeople(record, next, c), c, revision, 'MANAGE')
  return { record_id }
}
