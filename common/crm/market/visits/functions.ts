import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { NewWork } from '#common/crm/records/work/functions.ts'

/** A visit that somebody has noted on the way, with the record and the list in which it becomes a task. */
export interface ReviewedVisit extends Pick<NewWork, 'record_id' | 'title' | 'time' | 'custom_fields_values'> {
  entry_id: string
  notes: string
  list_id: string
  location?: { latitude: number; longitude: number }
}

export const saveFieldVisit = change<(input: ReviewedVisit) => RecordOf<'CrmFieldVisit'>>()
