import { type AssistantSettings, settingsInForce } from '#common/assistant/settings.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'

/** What the caller lets the assistant do in this workspace, as it holds now: see `settingsInForce`. */
export async function readPreferences(c: Pick<Reading, 'caller' | 'queries' | 'list'>): Promise<AssistantSettings> {
  const [saved] = await c.list('AssistantPreferences', { limit: 1 })
  const { timezone } = await readAccount(c.queries, c.caller.account)
  return settingsInForce(saved?.settings, timezone || 'UTC')
}
