import { createContext, use, useMemo } from 'react'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useWorkspaceCalendar } from '#client/core/text/useWorkspaceCalendar.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { type CrmDisplayConventions, createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'

/**
 * How dates, times and amounts are written. `CrmPrivate` says what the person has chosen under "Language and display"; a page for
 * somebody outside can say what suits them. Without it they look as everywhere.
 */
export const CrmConventionsContext = createContext<CrmDisplayConventions | undefined>(undefined)

/** Writes dates, times and amounts of the CRM as those who read them want it. */
export function useCrmFormatters() {
  const { language } = useLanguage()
  const calendar = useWorkspaceCalendar()
  const own = use(AuthContext)?.user?.timezone
  const chosen = use(CrmConventionsContext)
  return useMemo(() => {
    const timeZone = own && isTimeZone(own) ? own : browserTimeZone()
    return createCrmFormatters(chosen ?? usualConventions(language, calendar, timeZone), language)
  }, [chosen, language, calendar, own])
}
