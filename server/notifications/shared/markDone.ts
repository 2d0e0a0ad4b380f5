import type { Changing } from '#server/core/feature.ts'

/** Whoever was asked for something too, and has not looked yet, need not any more: somebody has done it. */
export async function markDone(c: Changing, accounts: readonly string[], group_key: string) {
  for (const account of accounts) {
    const own = c.systemIn('', account)
    for (const { id } of await own.list('InboxItem', { query: { group_key, status: 'UNREAD' } }))
      await own.update('InboxItem', id, { status: 'READ' })
  }
}
