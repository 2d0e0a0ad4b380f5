import { use } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { TimeZoneContext } from '#client/core/text/useDates.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** The one in which the person reads their dates. */
export function useTimeZone() {
  const own = useAuth().user?.timezone
  const zone = use(TimeZoneContext) ?? own
  return zone && isTimeZone(zone) ? zone : browserTimeZone()
}
