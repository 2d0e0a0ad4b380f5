import { passwordRequired, wrongPassword } from '#server/account/errors.ts'
import { checkPassword } from '#server/account/serveSignIn.ts'
import { findAccount, readAccount } from '#server/core/accounts/accounts.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import { verified } from '#server/core/accounts/verified.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Changing } from '#server/core/feature.ts'

/** Whoever signs in through their company has none, unless they have set one since. */
export const hasPassword = async (queries: Queries, email: string) =>
  (await findAccount(queries, email))?.password !== noPassword

/**
 * Refuses whoever does not know the caller's password, or, if there is none, has not entered a code. A path that asks this
 * is registered as changing nothing.
 */
export async function checkOwnPassword(c: Changing, password?: string) {
  if (!(await hasPassword(c.queries, c.caller.email))) return verified.check({}, c)
  if (!password) throw passwordRequired()
  const refusal = wrongPassword()
  await checkPassword(c, c.caller.email, password, refusal)
}

/**
 * Refuses a stranger at an open screen who wants codes to go to them from now on. Whoever has no contact yet that codes
 * reach enters their password instead.
 */
export async function confirmOwner(c: Changing, password?: string) {
  const { email_verified, verified_phone } = await readAccount(c.queries, c.caller.account)
  if (!email_verified && !verified_phone && password !== undefined) return checkOwnPassword(c, password)
  return verified.check({}, c)
}
