import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

/** In whose name a message leaves, unless they have left the workspace. */
export const findSender = async (
  { sender_email, created_by }: Pick<RecordOf<'CrmMessage'>, 'sender_email' | 'created_by'>,
  { queries, caller }: Pick<Reading, 'queries' | 'caller'>,
) => (await openColleagues(queries, caller.workspace)).find(sender_email ?? created_by)
