import type { updateAssistantPreferences } from '#common/assistant/controls/functions.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { waitForTurn } from '#server/core/waitForTurn.ts'

type Update = typeof updateAssistantPreferences

export async function savePreferences({ settings }: InputOf<Update>, c: Changing): Promise<AnswerOf<Update>> {
  const { account, workspace } = c.caller
  await waitForTurn(c.queries, `AssistantPreferences of ${account}`)
  const [saved] = await c.list('AssistantPreferences', { limit: 1 })
  const fields = { settings: { ...saved?.settings, ...settings } }
  return saved
    ? c.asSystem.update('AssistantPreferences', saved.id, fields)
    : c.asSystem.create('AssistantPreferences', { ...fields, id: fixedId(workspace, account, 'AssistantPreferences') })
}
