import { useAuth } from '#client/core/session/useAuth.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** The one in which the person reads their dates. */
export function useTimeZone() {
  const zone = useAuth().user?.timezone
  return zone && isTimeZone(zone) ? zone : browserTimeZone()
}
