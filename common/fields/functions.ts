import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Calls options of a field something else, also in the tasks that have them. */
export const renameFieldOptions =
  change<(input: { field_id: string; names: Record<string, string> }) => RecordOf<'CustomField'>>()
