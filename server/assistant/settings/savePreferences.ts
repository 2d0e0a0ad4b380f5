import { type AssistantSettings, completeAssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { updateAssistantPreferences } from '#common/assistant/settings/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { nextBriefing, planBriefing, preferencesOf } from '#server/assistant/settings/deliverBriefing.ts'
import { readAccount, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

type Update = typeof updateAssistantPreferences

export async function savePreferences({ settings }: InputOf<Update>, c: Changing): Promise<AnswerOf<Update>> {
  const { account, workspace } = c.caller
  await waitForTurn(c.queries, preferencesOf(account))
  const [saved] = await c.list('AssistantPreferences', { limit: 1 })
  const timeZone = timeZoneOf(await readAccount(c.queries, account)) || 'UTC'
  const chosen = { ...saved?.settings, ...settings }
  const at = nextBriefing(completeAssistantSettings(chosen, timeZone))
  if (at !== saved?.next_briefing_at) await planBriefing(c, { account, workspace, at })
  const scopeOf = ({ scopeMode, spaceIds, channelIds, includeUnscoped }: Partial<AssistantSettings>) =>
    JSON.stringify([scopeMode, spaceIds, channelIds, includeUnscoped])
  const isSame = scopeOf(chosen) === scopeOf(saved?.settings ?? {})
  const limited_since =
    chosen.scopeMode !== 'selected' ? null : isSame ? saved?.limited_since : new Date().toISOString()
  const fields = { settings: chosen, limited_since, next_briefing_at: at, ...(!at && { last_error: null }) }
  return saved
    ? c.asSystem.update('AssistantPreferences', saved.id, fields)
    : c.asSystem.create('AssistantPreferences', { ...fields, id: fixedId(workspace, account, 'AssistantPreferences') })
}
