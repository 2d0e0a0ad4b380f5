import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Vote } from '#common/fields/fieldValues.ts'

/** For or against, or nothing any more: everybody has one vote in each field of a task. */
export const voteInField = change<
  (input: { task_id: string; field_id: string; vote: Vote | null }) => RecordOf<'Task'>
>({ cooldownMs: 0 })

/** Calls options of a field something else, also in the tasks that have them. */
export const renameFieldOptions =
  change<(input: { field_id: string; names: Record<string, string> }) => RecordOf<'CustomField'>>()
