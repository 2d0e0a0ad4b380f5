import type { RecordOf } from '#common/core/records.ts'

/** Whether an event does not stand in its outside calendar any more. What is kept of it says what to do once its original is back. */
export const hasLeftCalendar = ({ status }: Pick<RecordOf<'CalendarExternalEvent'>, 'status'>) =>
  status === 'deleted' || status === 'away'
