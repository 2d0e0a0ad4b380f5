import { runWithOptimisticPlan } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { type CalendarChoice, chooseCalendars } from '#common/calendar/outside/chooseCalendars.ts'
import * as functions from '#common/calendar/outside/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

const { updateCalendarPreferences, ...calls } = callable(functions, {
  disconnectCalendar: {
    plan: ({ connection_id: id }) => ({ entity: 'CalendarConnection', action: 'deleted', id }),
  },
})
export const {
  connectAppleCalendar,
  disconnectCalendar,
  finishCalendarSignIn,
  importCalendarFile,
  readCalendarConfig,
  readCalendarLink,
  removeImportedEvents,
  startCalendarSignIn,
  syncCalendars,
} = calls

/** Which calendars of an account show, to which of them copies go, and whether what is new goes there by itself. */
export function setPreferences(
  { id, calendars }: RecordOf<'CalendarConnection'>,
  { calendar_ids, ...choice }: CalendarChoice & { auto_push_enabled?: boolean },
) {
  const { auto_push_enabled } = choice
  const patch = {
    calendars: chooseCalendars(calendars, { calendar_ids, ...choice }),
    ...(auto_push_enabled !== undefined && { auto_push_enabled }),
  }
  const input = { connection_id: id, ...choice, ...(calendar_ids && { calendar_ids: [...calendar_ids] }) }
  return runWithOptimisticPlan({ entity: 'CalendarConnection', action: 'updated', id, patch }, () =>
    updateCalendarPreferences(input),
  )
}
