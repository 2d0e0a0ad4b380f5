import { normalizeEmails } from '#common/access/principals.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { withoutLeavers } from '#server/core/reach/withoutLeavers.ts'

/** Those whom a step names, without whoever has left: they get no new work, and hear nothing more from rules. */
export async function findPresent(c: Reading, people: readonly unknown[]) {
  const emails = normalizeEmails(people)
  const present = await withoutLeavers(c, emails)
  if (emails.length && !present.length) throw wrongInput('Nobody whom this step names is in the workspace any more.')
  return present
}
