import { type AssistantSettings, settingsInForce } from '#common/assistant/settings/AssistantSettings.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

interface Preferences extends AssistantSettings {
  /** With a limited scope: nothing that was said before goes into an answer. */
  limitedSince?: string
}

/** What the caller lets the assistant do in this workspace, as it holds now: see `settingsInForce`. */
export async function readPreferences(c: Pick<Reading, 'caller' | 'queries' | 'list'>): Promise<Preferences> {
  const [saved] = await c.list('AssistantPreferences', { limit: 1 })
  const account = await readAccount(c.queries, c.caller.account)
  const settings = settingsInForce(saved?.settings, timeZoneOf(account) || 'UTC')
  // They may have chosen another one since, in which they read everything else.
  const language = account.language_preference ?? settings.language
  return { ...settings, language, limitedSince: saved?.limited_since ?? undefined }
}
