import type { Language } from '#common/core/text/language.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/** What is written for somebody comes in their language, and speaks of their days. */
export interface Reader {
  language: Language
  timeZone?: string
}

export async function readerOf({ queries }: Pick<Reading, 'queries'>, account: string): Promise<Reader> {
  const reader = await readAccount(queries, account)
  return { language: reader.language_preference ?? 'en', timeZone: timeZoneOf(reader) ?? undefined }
}
