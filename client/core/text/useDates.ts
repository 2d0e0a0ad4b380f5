import { createContext, useContext, useMemo } from 'react'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { inCalendar } from '#common/calendar/inCalendar.ts'
import type { CalendarChoice } from '#common/calendar/records.ts'
import { type DateValue, formatDate, formatRelativeTime } from '#common/core/text/dates.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** In which calendar the open workspace shows its dates. */
export const CalendarContext = createContext<CalendarChoice>('language')

/** In which time zone a page shows its times, if not in that of the person's profile. */
export const TimeZoneContext = createContext<string | undefined>(undefined)

/** Dates as the person reads them: in their language, their calendar and the time zone of their profile. */
export function useDates() {
  const { language, digits } = useLanguage()
  const own = useContext(AuthContext)?.user?.timezone
  const timeZone = useContext(TimeZoneContext) ?? own
  const choice = useContext(CalendarContext)
  return useMemo(() => {
    const place = {
      ...(timeZone && isTimeZone(timeZone) && { timeZone }),
      ...inCalendar(choice),
      ...(digits && { numberingSystem: digits }),
    }
    return {
      /** The same for what puts dates into sentences. */
      place,
      formatDate: (
        value: DateValue | null | undefined,
        options: Intl.DateTimeFormatOptions = { dateStyle: 'medium' },
      ) => formatDate(value, language, { ...place, ...options }),
      /** The day on which a moment is written here. Today is `useClock(() => dayOf(Date.now()))`, wherever the device is. */
      dayOf: (moment: DateValue) => clockIn(place.timeZone, new Date(moment)).day,
      formatRelativeTime: (value: DateValue, now = Date.now()) => formatRelativeTime(value, language, now, digits),
    }
  }, [language, digits, timeZone, choice])
}
