import { textIn } from '#client/crm/records/page/copy.ts'
import { saveRecordNow } from '#client/crm/records/shared/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { SavedRecord } from '#common/crm/records/functions.ts'

/** Changes a record where it stands. Everybody sees it at once, and it is taken back with a reason if that was not possible. */
export const changeNow = (change: SavedRecord) =>
  attempt(() => saveRecordNow(change), { failed: textIn()('This was not saved') })
