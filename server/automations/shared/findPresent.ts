import { normalizeEmails } from '#common/access/principals.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'

/** Those whom a step names, without whoever has left: they get no new work, and hear nothing more from rules. */
export async function findPresent(c: Reading, people: readonly unknown[]) {
  const emails = normalizeEmails(people)
  if (!emails.length) return []
  const query = { user_email: emails, status: 'deactivated' } as const
  const left = await c.asSystem.list('WorkspaceMembership', { query, limit: emails.length })
  const present = emails.filter(email => !left.some(({ user_email }) => user_email.toLowerCase() === email))
  if (!present.length) throw wrongInput('Nobody whom this step names is in the workspace any more.')
  return present
}
