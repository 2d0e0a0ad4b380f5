import type { TaskPatterns } from '#common/automations/advice/recommendations.ts'
import type { BuiltInPackId } from '#common/automations/packs/builtInAutomationPacks.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Chosen = { rule_ids: string[] }

export const switchAutomationRules = change<(input: Chosen & { is_active: boolean }) => { changed: number }>()
export const duplicateAutomationRules = change<(input: Chosen) => { created: string[] }>()
export const deleteAutomationRules = change<(input: Chosen) => { deleted: number }>()

/** The document that `importAutomationRules` reads. */
export const exportAutomationRules = read<(input: Chosen) => { export: object }>()

/** Stores all rules of a document, or none. They come paused, and belong to whoever brings them. */
export const importAutomationRules = change<(input: { import_json: string }) => { created: string[] }>()

export const createAutomationPack =
  change<
    (input: { name: string; description: string; team: string; rule_ids: string[] }) => RecordOf<'AutomationPack'>
  >()
/** Adds the rules of a pack to the workspace that do not run there already, all or none. The texts of a built-in one come in the language of whoever adds it. */
export const importAutomationPack =
  change<(input: { pack_id: BuiltInPackId | (string & {}); language: Language }) => { created: string[] }>()
/** Keeps the rules of a pack as they are now. */
export const versionAutomationPack = change<(input: { pack_id: string }) => RecordOf<'AutomationPack'>>()
export const deleteAutomationPack = change<(input: { pack_id: string }) => { deleted: true }>()

/** What the work of the workspace looks like, by which packs are recommended. */
export const readAutomationPatterns = read<(input: object) => { tasks: TaskPatterns; places: string[] }>({
  ttlMs: 60_000,
})
