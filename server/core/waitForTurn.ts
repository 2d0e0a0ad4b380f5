import type { Queries } from '#server/core/database.ts'

/** Until this transaction is over, all others wait here that name the same thing: it can be looked for, and then made. */
export const waitForTurn = ({ query }: Queries, name: string) =>
  query('select pg_advisory_xact_lock(hashtext($1))', [name])
