import { calendarSilent, signInRefused } from '#server/calendar/outside/errors.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'

/** What a person hears who waits for a calendar. */
export function refuse(error: unknown): never {
  if (!(error instanceof ConnectionError)) throw error
  throw error.problem === 'REFUSED' ? signInRefused() : calendarSilent()
}
