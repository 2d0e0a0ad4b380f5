import type { InputOf } from '#common/core/functions.ts'
import type { assignRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkOwner } from '#server/crm/foundation/shared/access/checkOwner.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** `checkPerson` refuses somebody who could not open the record. Whoever hands on many asks that once. */
export async function handOn(
  { record_id, revision, ...next }: InputOf<typeof assignRecord>,
  c: Changing,
  checkPerson?: () => Promise<void>,
) {
  await changeRecord(record_id, record => checkOwner(c, record, next, checkPerson), c, revision, 'MANAGE')
  return { record_id }
}
