import type { Queries } from '#server/core/database/database.ts'
import { planOnce } from '#server/core/database/exchange.ts'

const wait = planOnce('select pg_advisory_xact_lock(hashtext($1))')

/** Until this transaction is over, all others wait here that name the same thing: it can be looked for, and then made. */
export const waitForTurn = ({ query }: Queries, name: string) => query(wait, [name])

/**
 * Lets many work at once with what somebody else may want to have alone. It waits for nobody: false if somebody has it, or waits
 * until all these are over.
 */
export async function joinTurn({ query }: Queries, name: string) {
  const [joined] = await query<{ ok: boolean }>('select pg_try_advisory_xact_lock_shared(hashtext($1)) ok', [name])
  return joined!.ok
}
