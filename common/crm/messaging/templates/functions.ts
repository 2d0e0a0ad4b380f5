import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'

/** Publishes one more version each time. */
export const saveMessageTemplate =
  change<(input: SavedDefinition<'CrmMessageTemplate'>) => RecordOf<'CrmMessageTemplate'>>()
export const saveEmailTemplate = change<(input: SavedDefinition<'CrmEmailTemplate'>) => RecordOf<'CrmEmailTemplate'>>()
