import { COUNTDOWN_MS } from '#common/calls/signals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type {} from '#common/recordings/records.ts'

type Recording = Pick<RecordOf<'CallRecording'>, 'created_date' | 'started_at' | 'continues'>

/** When the film of a recording begins, in milliseconds. Where its device has not said so, that is after everybody was told. */
export const filmStart = ({ created_date, started_at, continues }: Recording) =>
  started_at ? Date.parse(started_at) : Date.parse(created_date) + (continues ? 0 : COUNTDOWN_MS)
