import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Queries } from '#server/core/database/database.ts'
import { findOutsiders } from '#server/core/reach/people.ts'

/**
 * Whether somebody who is not let into a workspace still belongs there: the platform shuts them out for a while, or everybody. What works in their
 * name waits then, and does not end.
 */
export const isShutOut = async (queries: Queries, email: string, workspace: string) =>
  !!(await findAccount(queries, email)) && !(await findOutsiders(queries, [email], workspace)).length
