import type { AssistantSettings } from '#common/assistant/settings.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Changes what it names, and leaves the rest. */
export const updateAssistantPreferences = change<
  (input: { workspace_id: string; settings: Partial<AssistantSettings> }) => RecordOf<'AssistantPreferences'>
>({ cooldownMs: 0 })

interface Named {
  id: string
  name: string
}
/** The spaces and channels that somebody may choose for the assistant. */
export const assistantScopeOptions = read<(input: { workspace_id: string }) => { spaces: Named[]; channels: Named[] }>()

/** Lets the assistant forget all that it has remembered of the caller. */
export const clearMemories = change<(input: { workspace_id: string }) => object>()
