import type { InputOf } from '#common/core/functions.ts'
import type { shareRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkSharing } from '#server/crm/foundation/shared/access/checkSharing.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

export async function share(input: InputOf<typeof shareRecord>, c: Changing) {
  const { record_id, revision } = input
  await changeRecord(record_id, record => checkSharing(c, record, input), c, revision, 'MANAGE')
  return { record_id }
}
