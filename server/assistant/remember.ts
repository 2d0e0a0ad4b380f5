import type { AssistantSettings } from '#common/assistant/settings/AssistantSettings.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

/** So many reach a model. Of more than that, the oldest are left out. */
const MOST_REMEMBERED = 100

const bare = (text: string) => text.trim().toLowerCase()

/** Keeps something of the caller in mind, if they let it. What is known already is not kept twice. */
export async function remember(
  c: Changing,
  settings: AssistantSettings,
  { content, category = 'preference' }: { content: string; category?: string },
): Promise<RecordOf<'AssistantMemory'> | undefined> {
  const words = content.trim().slice(0, 1000)
  if (!settings.learnMemory || !words) return
  const known = await c.list('AssistantMemory')
  if (known.some(memory => bare(memory.content) === bare(words))) return
  const { name } = await c.get('Workspace', c.caller.workspace)
  return c.asSystem.create('AssistantMemory', {
    content: words,
    category,
    source_workspace_id: c.caller.workspace,
    source_workspace_name: name,
  })
}

/** What the assistant may go by in this workspace. */
export async function recall(
  c: Pick<Reading, 'caller' | 'list'>,
  { memoryEnabled, crossWorkspace }: AssistantSettings,
): Promise<RecordOf<'AssistantMemory'>[]> {
  if (!memoryEnabled) return []
  const memories = await c.list('AssistantMemory', { limit: MOST_REMEMBERED })
  return memories.filter(
    ({ source_workspace_id: source }) => crossWorkspace || !source || source === c.caller.workspace,
  )
}
