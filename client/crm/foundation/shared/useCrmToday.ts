import { useClock } from '#client/core/text/clock.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'

/** The day that it is in the time zone of the person, by which the CRM goes wherever their device is. */
export function useCrmToday() {
  const { dayOf } = useCrmFormatters()
  return useClock(() => dayOf(Date.now()))
}
