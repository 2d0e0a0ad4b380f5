import type { RecordOf } from '#common/core/records.ts'
import { isFormList } from '#common/spaces/isFormList.ts'

/** Whether people put tasks into it. */
export const takesTasks = (list: Pick<RecordOf<'List'>, 'is_archived' | 'list_type'>) =>
  !list.is_archived && !isFormList(list)
