import type { Language } from '#common/core/text/language.ts'
import { makeLink } from '#server/core/accounts/links.ts'
import type { Queries } from '#server/core/database/database.ts'
import type { Settings } from '#server/core/settings.ts'

export const resetPurpose = 'password-reset'

/**
 * The address where the owner of an account chooses a new password. For a mail to them, and nobody else: it opens in the
 * language of that.
 */
export async function linkToPassword(
  queries: Queries,
  { ADDRESS }: Settings,
  account: string,
  { ms, language }: { ms: number; language: Language },
) {
  const token = await makeLink(queries, resetPurpose, account, new Date(Date.now() + ms))
  return `${ADDRESS}/?reset=${token}&language=${language}`
}
