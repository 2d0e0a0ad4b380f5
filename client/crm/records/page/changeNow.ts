import { textIn } from '#client/crm/records/page/copy.ts'
import { saveRecordNow } from '#client/crm/records/shared/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { SavedRecord } from '#common/crm/records/functions.ts'

/**
 * Changes a record where it stands. Everybody sees it at once, and it is taken back with a reason if that was not possible. `takes`: deals
 * with a refusal itself, and says so.
 */
export async function changeNow(change: SavedRecord, takes?: (problem: unknown) => boolean) {
  let isRefused = false
  async function save() {
    try {
      await saveRecordNow(change)
    } catch (problem) {
      isRefused = !!takes?.(problem)
      if (!isRefused) throw problem
    }
  }
  return (await attempt(save, { failed: textIn()('This was not saved') })) && !isRefused
}
