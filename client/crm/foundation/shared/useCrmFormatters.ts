import { use, useMemo } from 'react'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useWorkspaceCalendar } from '#client/core/text/useWorkspaceCalendar.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'

/** Writes dates, times and amounts of the CRM as the person has chosen: see `Language and display` there. */
export function useCrmFormatters() {
  const { language } = useLanguage()
  const calendar = useWorkspaceCalendar()
  const own = use(AuthContext)?.user?.timezone
  const chosen = useCrmGate().access?.conventions
  return useMemo(() => {
    const timeZone = own && isTimeZone(own) ? own : browserTimeZone()
    return createCrmFormatters(chosen ?? usualConventions(language, calendar, timeZone))
  }, [chosen, language, calendar, own])
}
