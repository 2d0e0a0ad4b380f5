import type { RecordOf } from '#common/core/records.ts'

/** What a calendar reads of an outside event before somebody opens it. */
export const OUTSIDE_EVENT_FIELDS = [
  'provider',
  'external_id',
  'title',
  'start_at',
  'end_at',
  'timezone',
  'all_day',
  'location',
  'status',
  'is_free',
  'provider_account_id',
  'provider_account_email',
  'provider_calendar_id',
  'provider_uid',
  'ririda_event_id',
  'ririda_event_type',
] as const satisfies (keyof RecordOf<'CalendarExternalEvent'>)[]
