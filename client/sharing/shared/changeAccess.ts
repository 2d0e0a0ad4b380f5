import { shareWith } from '#client/sharing/data.ts'
import type { Level } from '#common/access/reach.ts'
import type { SharedItem } from '#common/sharing/functions.ts'

/** Gives people this level on an item by name, or takes back what they were given. */
export async function changeAccess(item: SharedItem, emails: readonly string[], level: Level | null) {
  for (const id of emails) await shareWith({ ...item, who: { type: 'USER', id }, level })
}
