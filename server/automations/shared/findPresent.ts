import { normalizeEmails } from '#common/access/principals.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { findWorkers } from '#server/tasks/shared/findWorkers.ts'

/**
 * Those whom a step names, without whoever has left: they get no new work, and hear nothing more from rules. What gives nobody work looks for them
 * with `withoutLeavers`.
 */
export async function findPresent(c: Reading, people: readonly unknown[], find = findWorkers) {
  const emails = normalizeEmails(people)
  const present = await find(c, emails)
  if (emails.length && !present.length) throw wrongInput('Nobody whom this step names is in the workspace any more.')
  return present
}
