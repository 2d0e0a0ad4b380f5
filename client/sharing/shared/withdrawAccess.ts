import { shareWith } from '#client/sharing/data.ts'
import type { SharedItem } from '#common/sharing/functions.ts'

/** Takes back what people were given on an item by name. */
export async function withdrawAccess(item: SharedItem, emails: readonly string[] = []) {
  for (const id of emails) await shareWith({ ...item, who: { type: 'USER', id }, level: null })
}
