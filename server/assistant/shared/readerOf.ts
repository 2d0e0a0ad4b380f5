import type { Language } from '#common/core/text/language.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { openColleagues } from '#server/core/colleagues.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

/** What is written for somebody comes in their language, and speaks of their days. */
export interface Reader {
  language: Language
  timeZone?: string
}

export async function readerOf({ queries }: Pick<Reading, 'queries'>, account: string): Promise<Reader> {
  const { language_preference, timezone } = await readAccount(queries, account)
  return { language: language_preference ?? 'en', timeZone: timezone ?? undefined }
}

/** Works in somebody's name, with the rights that they have today. Nothing if they have left the workspace. */
export async function findReader(c: Changing, account: string, workspace: string) {
  const { email } = await readAccount(c.queries, account)
  const person = await (await openColleagues(c.queries, workspace)).find(email)
  return person && c.as(person)
}
