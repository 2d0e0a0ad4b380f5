import type { Changing } from '#server/core/feature.ts'
import { findTold } from '#server/inbox/queries.ts'
import { settleInboxItems } from '#server/inbox/shared/settleInboxItems.ts'

/** Nobody need look any more at what notifications of these groups have told, whoever got them. */
export async function settleForAll(c: Pick<Changing, 'queries' | 'start'>, groups: string[]) {
  for (const told of groups.length ? await findTold(c.queries, groups) : []) await c.start(settleInboxItems, told)
}
