import type { Transaction } from '#server/core/database/database.ts'
import { takeItem } from '#server/vault/queries.ts'

/** For what somebody takes out of an item on their device: whether they can open it, and it says the same as when they did. */
export async function isCurrentItem(
  queries: Transaction,
  account: string,
  { id, version }: { id: string; version: number },
) {
  const item = await takeItem(queries, id, account)
  return item?.status === 'ACTIVE' && item.version === version
}
